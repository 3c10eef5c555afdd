/*
 * Publishes the top level of the used car sellers' ranking.
 */
import { sellers } from '@/features/carReports/usedCars'

export default sellers.top
