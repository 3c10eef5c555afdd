/** Messages that users write and the server pushes. */
import { ask } from '../../ask'
import { tableChoice } from '../../choices'
import type { Row } from '../../values'

/** What these rules need of the editor's form. */
interface MessageForm {
  fill(row: Row): void
  passes(checks: [field: string, message: string][]): boolean
  bdo(names: string): string
}

export const messageType = tableChoice('选择消息类型', 'MSGLX', 'MSGLX_LXID as ID, MSGLX_LXMC as MSG', { MSGLX_TYBZ: 'N' }, 'MSGLX_LXMC')

/** Takes over the record of an edited message and gives the editor's title. */
export function FormInit(form: MessageForm, TYPE: string, record?: Row) {
  if (TYPE !== 'EDIT') return '新增消息'
  if (record) form.fill(record)
  return '编辑消息'
}

export const DataVaild = (form: MessageForm) =>
  form.passes([
    ['LXID', '消息类型不允许为空!'],
    ['USERIDLIST', '推送对象不允许为空!'],
    ['TITLE', '标题不允许为空!'],
    ['TEXT', '内容不允许为空!'],
  ])

const GETBDO = (form: MessageForm) => form.bdo('ID LXID USERIDLIST NOUSERIDLIST TITLE TEXT')

export const SaveData = (form: MessageForm, TYPE: string) => ask('BS_PUSHMSG_SAVE', { TYPE, BDO: GETBDO(form) })
