/*
 * Publishes the stores level of the ordering reports.
 */
import { ordering } from '@/features/carReports/thisMonth'

export default ordering.stores
