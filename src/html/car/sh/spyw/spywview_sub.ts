/*
 * Publishes the stores level of the add-ons reports.
 */
import { addOns } from '@/features/carReports/addOns'

export default addOns.stores
