import { askYesOrNo, decide } from '@/platform/dialogs'

const question = '备注中已经有内容,追加内容选择[是]，覆盖内容选择[否]'

/** Asked before the quotation's lines go into a remark that holds a text: true to append, false to replace. */
export const appendsToRemark = () => askYesOrNo(question)

/** As `appendsToRemark`, in a view, where the answer is stored at once: a question that is left must not erase the remark. */
export async function decidesOnRemark() {
  const answer = await decide(question, ['否', '是'])
  return answer === undefined ? undefined : answer === '是'
}
