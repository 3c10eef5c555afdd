/*
 * Publishes the average ticket report for one repair type.
 */
import { averageTicket } from '@/features/carReports/afterSales'

export default averageTicket.repairType
