/*
 * Publishes the stores level of the trade-in reports.
 */
import { tradeIns } from '@/features/carReports/usedCars'

export default tradeIns.stores
