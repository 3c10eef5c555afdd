import { expect, test } from 'vitest'
import { stateColour } from './stateColour'

test.each([
  ['已作废', 'red'],
  ['已退回', 'red'],
  ['已驳回', 'red'],
  ['审核不通过', 'red'],
  ['无效信息', 'plain'],
  ['已取消', 'plain'],
  ['未完工', 'amber'],
  ['师傅填写', 'amber'],
  ['暂不跟进', 'amber'],
  ['已审核', 'green'],
  ['审核通过', 'green'],
  ['合同签约', 'green'],
  ['即将成交', 'blue'],
  ['完工确认', 'blue'],
])('"%s" is %s', (state, colour) => expect(stateColour(state)).toBe(colour))
