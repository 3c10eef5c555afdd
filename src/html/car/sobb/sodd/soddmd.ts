/*
 * Publishes the sales orders report for one store.
 */
import { salesOrders } from '@/features/carReports/salesOrders'

export default salesOrders.store
