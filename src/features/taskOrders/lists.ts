/** What the lists of task orders share, the installers' too: a list is `useList` with these pieces, and a `TaskCard` for each row. */
import { toast } from '@/platform/dialogs'
import { askReply } from '@/logic/ask'
import { captionChoice } from '@/logic/choices'
import { progressStates } from '@/logic/DC/taskOrder'
import { getCurUser } from '@/logic/records'
import { useParameters } from '@/logic/tavopub'
import { daysFromToday, listHolds, switchAt, textOf, unpadded, type Row } from '@/logic/values'
import type { Field, List, Page } from '@/kit'

export const headTabs: [string, string][] = [
  ['0', '未派工'],
  ['1', '未接单'],
  ['2', '进行中'],
  ['3', '已完成'],
]
export const lineTabs: [string, string][] = [
  ['1', '施工中'],
  ['2', '施工结束'],
]
/** Where the menu says that tasks have to be accepted, the list starts with those that aren't. */
export const startTab = (page: Page) => (page.extra('OQ00000348') === 'Y' ? '1' : '2')

export const sortColumns: [string, string][] = [
  ['小区', 'KHDQ_DQMC'],
  ['部门', 'BM_MC'],
  ['销售', 'U_GCRWD_XSGW'],
  ['施工', 'U_GCRWD_DQFWR'],
  ['监理', 'U_GCRWD_DQJLR'],
  ['进度', 'GCJD_JDZT'],
]

/** The panel shows the scope that the user's role prefers; it counts from "查询". */
export const showPreferredScope = ({ form }: List) =>
  useParameters('OQ00000342', ({ OQ00000342: preferred }) => {
    if (preferred && listHolds(getCurUser().wfswlx, preferred)) form.suggest('SWLX', preferred)
  })

/** The first service day that a list starts with travels without leading zeros. */
export const daysBack = (days: number) => unpadded(daysFromToday(-days))

/** The conditions of `DC_GCD_RUN`, in its lists and its picker. */
export const headConditions = (FWRQS = ''): Field[] => [
  { name: 'KHID', label: '客户编码' },
  { name: 'KHXX', label: '客户信息' },
  { name: 'RWDID', label: '任务单号' },
  { name: 'JDZT', label: '进度状态', pick: captionChoice('选择进度状态', progressStates) },
  { name: 'GCJD', label: '工程进度', pick: ['html/pub/selRWLX', { sMulti: 'Y', RWLXFL: '工程进度' }], live: true },
  { name: 'FWRQS', label: '服务日期(起)', kind: 'date', value: FWRQS },
  { name: 'FWRQE', label: '服务日期(止)', kind: 'date' },
]
export const headMembers = 'PAGEINDEX PAGESIZE SWLX KHID KHXX RWDID FWRQS FWRQE ZT JDZT TYPE FIRST GCJD'

/** Whether the progress that has been reported is approved; no mark without any. */
export const approvalMark = ({ SHZT, GCRWDJD_XTJDMC }: Row) => (SHZT === 'I' ? '未审核' : !!textOf(GCRWDJD_XTJDMC) && '已审核')

export const openOrder = (page: Page, view: string, { U_GCRWD_ID, U_GCRWD_KJDWID }: Row) =>
  page.open(view, { sRWDID: U_GCRWD_ID, sKJDWID: U_GCRWD_KJDWID })

export async function addOrder(page: Page, editor: string) {
  const defaults = await askReply('DC_GCD_ADD')
  if (!defaults) return
  if (switchAt(textOf(defaults[1]?.OQ00000239, 'YY'), 1)) page.open(editor, { jSONDEF: defaults })
  else toast('当前用户没有新增权限！')
}
