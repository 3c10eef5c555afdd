/*
 * Publishes the stores level of the headcount reports.
 */
import { headcount } from '@/features/carReports/headcount'

export default headcount.stores
