/*
 * Lets the user choose a brand from CAR_PUB_CLPP and reports it through reeventpp.
 */
import { defineCarChoice } from '@/features/cars/choices'

export default defineCarChoice({
  title: '选择品牌',
  type: 'CLPP',
  event: 'reeventpp',
  operation: 'CAR_PUB_CLPP',
  columns: ['PL_PIID', 'PL_MC'],
})
