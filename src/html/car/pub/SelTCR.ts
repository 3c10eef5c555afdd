/*
 * Configures the choice of type TCR, read from two columns of CAR_PUB_TCR.
 */
import { defineCarChoice } from '@/features/cars/choices'

export default defineCarChoice({
  title: '选择拖车人',
  type: 'TCR',
  event: 'reeventtcr',
  operation: 'CAR_PUB_TCR',
  columns: ['TCRY_RYGH', 'TCRY_RYMC'],
})
