/*
 * Describes the settlement line editor, in which only YJSSL and the remark can be changed. The
 * period's name is derived from GQ for display and is not listed among the members.
 */
import { defineLineEditor } from '@/kit'
import { periodName } from '@/logic/CC/CC_WGJSD/wgjsdedit'

export default defineLineEditor(() => ({
  title: '编辑结算明细',
  heading: ({ WLID }) => `物料编码：${WLID}`,
  derive: ({ GQ }) => ({ GQMC: periodName(GQ) }),
  fields: [
    { name: 'WLMC', label: '物料名称', kind: 'read' },
    { name: 'WLGG', label: '物料规格', kind: 'read' },
    { name: 'GQMC', label: '工期', kind: 'read' },
    { name: 'YJSSL', label: '应结算数量', kind: 'stepper', star: true },
    { name: 'BZ', label: '备注', kind: 'area', lines: 1, untrimmed: true },
  ],
  members: 'WLID YJSSL BZ XH',
}))
