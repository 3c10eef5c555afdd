/*
 * Lets the user choose a storage location, asking with the caller's CKID.
 */
import { definePicker } from '@/kit'

export default definePicker((page) => ({
  title: '选择库位',
  type: 'SELKWXX',
  operation: 'CAR_SELKWXX_RUN',
  shape: 'con',
  members: { CKID: page.extra('CKID') },
  key: 'KWXX_KWID',
  text: 'KWXX_KWMC',
}))
