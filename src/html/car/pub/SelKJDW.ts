/*
 * Lets the user choose a company and reports it through reeventgs.
 */
import { defineCarChoice } from '@/features/cars/choices'

export default defineCarChoice({
  title: '选择公司',
  type: 'KJDW',
  event: 'reeventgs',
  operation: 'CAR_PUB_KJDW',
  columns: ['KJDW_KJDWID', 'KJDW_JC'],
})
