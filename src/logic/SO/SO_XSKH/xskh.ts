/** The pool customer: a prospect with one address and five phones, kept until it becomes a customer. */

/** What the prospect is interested in. */
export const informationStates: [code: string, caption: string][] = [
  ['G', '挂机、柜机'],
  ['K', '中央空调'],
  ['F', '风管机'],
  ['Z', '中央空调+地暖'],
  ['Q', '全系统'],
  ['T', '其他'],
]

export const phones = Array.from('一二三四五', (numeral, index) => ({
  name: `TEL${index + 1}`,
  label: `客户电话(${numeral})`,
  from: `ZXXQXX_TEL${index + 1}`,
}))

/** The saved record, in the server's order. */
export const savedMembers =
  'ID KJDWID BMID TXYID XXLY XXSJR KHFL KHMC QY XQ NO UNIT ROOM HX MJ TEL1 TEL2 TEL3 TEL4 TEL5 BZ XXZT JHZXRQ KHGS KHZY'
