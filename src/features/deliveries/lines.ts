/** How the lines of delivery notes are shown and changed. */
import { textOf } from '@/logic/values'
import { defineLineEditor, type Fact, type Field } from '@/kit'

export const lineFacts = (...more: Fact[]): Fact[] => [
  ['物料编码', 'WLID', 'wide'],
  ['物料规格', 'WLGG', 'wide'],
  ['库存数量', 'KCSL'],
  ['可领数量', 'KLYSL'],
  ['应发数量', 'YFSL', 'strong'],
  ['实发数量', 'SFSL'],
  ...more,
  ['备注', 'BZ', 'wide'],
]

/** The further fields stand, and are answered, between the quantity and the remark. */
export const noteLineEditor = (...more: Field[]) =>
  defineLineEditor(() => ({
    title: '编辑辅材发货单明细',
    heading: ({ WLID }) => `物料编码：${WLID}`,
    derive: ({ WLMC, WLGG }) => ({ WLXX: `${textOf(WLMC)}-${textOf(WLGG)}` }),
    fields: [
      { name: 'WLXX', label: '物料信息', kind: 'read' },
      { name: 'KCSL', label: '库存数量', kind: 'read' },
      { name: 'KLYSL', label: '可领数量', kind: 'read' },
      { name: 'YFSL', label: '应发数量', kind: 'stepper', star: true },
      ...more,
      { name: 'BZ', label: '备注', untrimmed: true },
    ],
    members: ['WLID', 'YFSL', ...more.map(({ name }) => name), 'BZ', 'XH'].join(' '),
  }))
