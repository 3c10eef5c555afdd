/*
 * Publishes the repair types level of the workshop entries reports.
 */
import { workshopEntries } from '@/features/carReports/afterSales'

export default workshopEntries.repairTypes
