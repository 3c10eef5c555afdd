/*
 * Publishes the brand groups level of the gross profit reports.
 */
import { grossProfit } from '@/features/carReports/afterSales'

export default grossProfit.brandGroups
