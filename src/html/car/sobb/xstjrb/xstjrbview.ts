/*
 * Publishes the sales volume report for one brand.
 */
import { salesVolume } from '@/features/carReports/salesVolume'

export default salesVolume.brand
