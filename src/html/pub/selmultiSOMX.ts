import { definePicker } from '@/kit'
import { materialKinds } from '@/logic/choices'

/** Lines of one sales order. The answer brings every loaded line whole, since openers copy from them. */
export default definePicker(({ extra, extras }) => {
  const priced = extra('jgdisplay', 'Y') === 'Y'
  return {
    title: '选择报价单明细',
    type: 'SOMX',
    many: true,
    operation: 'SO_PUB_SOMX',
    order: 'PAGEINDEX PAGESIZE SOID REMOVESOXHLIST WLID WLMC WLGG WLZL WLLB YCSL',
    members: { SOID: extras.SOID, REMOVESOXHLIST: extras.REMOVESOXHLIST, YCSL: extra('YCSL') },
    query: [
      { name: 'WLID', label: '物料编码' },
      { name: 'WLMC', label: '物料名称' },
      { name: 'WLGG', label: '物料规格' },
      {
        name: 'WLZL',
        label: '物料种类',
        kind: 'select',
        options: [['', '全部'], ...Object.entries(materialKinds)],
        value: extra('WLZL'),
        locked: !!extra('WLZL'),
      },
      { name: 'WLLB', label: '物料类别', pick: ['html/pub/selPL', { sMulti: 'Y' }] },
    ],
    key: 'SOMX_SOXH',
    text: 'WL_MC - WL_GG',
    facts: [
      ['物料编码', 'SOMX_WLID', 'wide'],
      ['物料种类', ({ U_WL_WLZL }) => materialKinds[U_WL_WLZL]],
      ['单位', 'SOMX_JLDW'],
      priced && ['含税价格', 'SOMX_JG'],
      priced && ['含税金额', 'SOMX_JE'],
      ['需求数量', 'SOMX_XQSL'],
      ['已发货数量', 'SOMX_YFHSL'],
    ],
    answer: (_chosen, _quantities, loaded) => ({ SOMX: [{ RESULT: 'Y' }, ...loaded] }),
  }
})
