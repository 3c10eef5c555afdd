/*
 * Publishes the vehicles level of the stock reports.
 */
import { stock } from '@/features/carReports/stock'

export default stock.vehicles
