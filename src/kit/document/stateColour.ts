export type TagColour = 'plain' | 'blue' | 'green' | 'amber' | 'red'

const colours: [TagColour, RegExp][] = [
  ['red', /作废|否决|驳回|失败|死单|退回|拒绝|中断|不通过/],
  ['plain', /无效|取消|关闭/],
  ['amber', /^[未待暂]|填写|意向/],
  ['green', /^已|^(完成|完工|成功|成交|达成)$|结束|签约|通过$/],
]
/** Companies name their states and workflow steps themselves, so the wording has to tell; all else is under way. */
export const stateColour = (state: string) => colours.find(([, words]) => words.test(state))?.[0] ?? 'blue'
