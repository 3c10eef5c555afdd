/** What the pickers of materials and of a sales order's lines share. */
import { materialKinds } from '@/logic/choices'
import type { Row } from '@/logic/values'
import type { Field, Page } from '@/kit'

export const materialConditions: Field[] = [
  { name: 'WLID', label: '物料编码' },
  { name: 'WLMC', label: '物料名称' },
  { name: 'WLGG', label: '物料规格' },
]

/** Where packages aren't `offered`, the list leaves them out. */
export const packageCondition = (name: string, offered: boolean, start = ''): Field => ({
  name,
  label: '套餐',
  kind: 'select',
  options: Object.entries({ '': '全部', Y: '仅套餐', N: '不含套餐' }),
  value: offered ? start : 'N',
  hidden: !offered,
})

const conditions = (kind: string): Field[] => [
  ...materialConditions,
  {
    name: 'WLZL',
    label: '物料种类',
    kind: 'select',
    options: [['', '全部'], ...Object.entries(materialKinds)],
    value: kind,
    locked: !!kind,
  },
  { name: 'WLLB', label: '物料类别', pick: ['html/pub/selPL', { sMulti: 'Y' }] },
]

/** `more` are members that follow the usual ones. The answer brings every loaded line whole, since openers copy from them. */
export const orderLinePicker = ({ extra, extras }: Page, more: Row = {}) => ({
  title: '选择报价单明细',
  type: 'SOMX',
  many: true,
  operation: 'SO_PUB_SOMX',
  order: ['PAGEINDEX PAGESIZE SOID REMOVESOXHLIST WLID WLMC WLGG WLZL WLLB', ...Object.keys(more)].join(' '),
  members: { SOID: extras.SOID, REMOVESOXHLIST: extras.REMOVESOXHLIST, ...more },
  query: conditions(extra('WLZL')),
  key: 'SOMX_SOXH',
  answer: (_chosen: Row[], _quantityOf: unknown, loaded: Row[]) => ({ SOMX: [{ RESULT: 'Y' }, ...loaded] }),
})
