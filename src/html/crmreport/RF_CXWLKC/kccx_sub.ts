/** What is available of each material in each warehouse. */
import { answeredAs, brands } from '@/logic/choices'
import { textOf } from '@/logic/values'
import { defineReport } from '@/kit'

/**
 * The order of the request members is given apart from the form, where WLLB comes before WLPP.
 * Picking a material puts its ID in place of the answer's text, so the field holds the code in
 * both parts. WXKC starts at N in the form, while first gives it as empty.
 */
export default defineReport(() => ({
  operation: 'RF_CXWLKC_RUN',
  size: 10,
  order: 'PAGEINDEX PAGESIZE CKID WLID WLMC WLGG WLPP WLLB WXKC',
  query: [
    { name: 'CKID', label: '仓库', pick: ['html/pub/selCK', { sMulti: 'Y' }] },
    { name: 'WLID', label: '物料', pick: ['html/pub/selmultiWL'], picked: ({ ID }, form) => form.set('WLID', { ID, MSG: ID }) },
    { name: 'WLMC', label: '物料名称', untrimmed: true },
    { name: 'WLGG', label: '物料规格', untrimmed: true },
    { name: 'WLLB', label: '物料类别', pick: ['html/pub/selPL', { sMulti: 'Y' }] },
    { name: 'WLPP', label: '品牌', pick: answeredAs('PP', brands('U_PPWH_NAME')) },
    {
      name: 'WXKC',
      label: '库存为0',
      kind: 'select',
      value: 'N',
      options: [
        ['N', '不显示'],
        ['Y', '显示'],
      ],
    },
  ],
  first: { WXKC: '' },
  reset: true,
  // Both parts go through textOf before they are joined by a blank.
  heading: ({ WL_MC, WL_GG }) => `${textOf(WL_MC)} ${textOf(WL_GG)}`,
  facts: [
    ['物料编码', 'KCHZ_WLID'],
    ['所在仓库', 'CK_MC'],
    ['可用库存', 'KYKCSL', 'strong'],
  ],
}))
