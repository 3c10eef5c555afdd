/*
 * Publishes the buckets level of the used car stock reports.
 */
import { usedStock } from '@/features/carReports/usedCars'

export default usedStock.buckets
