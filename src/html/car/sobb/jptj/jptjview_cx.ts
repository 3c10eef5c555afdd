/*
 * Publishes the models level of the customer base reports.
 */
import { customerBase } from '@/features/carReports/thisMonth'

export default customerBase.models
