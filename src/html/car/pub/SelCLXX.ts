/*
 * Lets the user choose a car model, sending the caller's sPIID as PIID with the query.
 */
import { con } from '@/logic/ask'
import { defineCarChoice } from '@/features/cars/choices'

export default defineCarChoice({
  title: '选择车型',
  type: 'CLXX',
  event: 'reeventcx',
  operation: 'CAR_PUB_CLXX',
  members: (page) => con({ PIID: page.extra('sPIID') }),
  columns: ['WL_WLID', 'WL_MC'],
})
