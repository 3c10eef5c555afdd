/*
 * Publishes the vehicles level of the used car stock reports.
 */
import { usedStock } from '@/features/carReports/usedCars'

export default usedStock.vehicles
