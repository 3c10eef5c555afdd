/*
 * Offers three fixed answers without asking the server.
 */
import { fixedItems } from '@/logic/choices'
import { defineChoice } from '@/kit'

export default defineChoice(() => ({
  title: '是否已拖车',
  type: 'FPTCQK',
  event: 'reeventfptc',
  words: { done: '确认', search: '' },
  items: fixedItems('Y,N,0', '是,否,暂不选择'),
  // The third item means no choice, so its label is not passed on.
  answer: ([{ id, text }]) => ({ MSG: id === '0' ? '' : text }),
}))
