/*
 * Publishes the visits level of the traffic reports.
 */
import { traffic } from '@/features/carReports/traffic'

export default traffic.visits
