/*
 * Publishes the vehicles behind the appraisers' report.
 */
import { appraisers } from '@/features/carReports/usedCars'

export default appraisers.vehicles
