/*
 * Publishes the derived business report for one measure.
 */
import { derivedBusiness } from '@/features/carReports/derivedBusiness'

export default derivedBusiness.measure
