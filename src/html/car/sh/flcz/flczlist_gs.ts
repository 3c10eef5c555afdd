/*
 * Publishes the brand group level of the output value reports.
 */
import { outputValue } from '@/features/carReports/afterSales'

export default outputValue.brandGroup
