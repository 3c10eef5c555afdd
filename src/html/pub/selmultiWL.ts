/*
 * Searches materials by the shared conditions together with kind, category, package and whether
 * disabled ones count, and answers with the names of the chosen rows. The opener presets the
 * filters and settles whether one or several rows can be taken.
 */
import { definePicker } from '@/kit'
import { captionChoice, materialKinds, materialKindNames } from '@/logic/choices'
import { coded } from '@/logic/formats'
import { commaList } from '@/logic/values'
import { materialConditions, packageCondition } from '@/features/orders/linePicker'

/** Materials, with a quantity for each unless `Multi` "Y" asks for a single one. */
export default definePicker(({ extra }) => {
  const packages = extra('QYTC', 'N') === 'Y'
  // Governs multiple choice, quantities and the shape of the answer together, so that a single
  // choice asks for no quantity.
  const one = extra('Multi', 'N') === 'Y'
  return {
    title: '选择物料',
    type: 'WL',
    many: !one,
    quantities: !one,
    operation: 'NT_GETCXWL',
    order: 'PAGEINDEX PAGESIZE WLID WLMC WLGG WLZL WLLB TC BHTY WHERE',
    members: { WHERE: extra('WHERE') },
    query: [
      ...materialConditions,
      {
        name: 'WLZL',
        label: '物料种类',
        pick: captionChoice('选择物料种类', materialKinds),
        value: { ID: extra('WLZL'), MSG: materialKindNames(extra('WLZL')) },
      },
      { name: 'WLLB', label: '物料类别', pick: ['html/pub/selPL', { sMulti: 'Y' }] },
      packageCondition('TC', packages, extra('CXTC')),
      { name: 'BHTY', label: '包含停用', kind: 'switch', live: true },
    ],
    key: 'WL_WLID',
    text: 'WL_MC - WL_GG',
    facts: [
      ['物料编码', 'WL_WLID', 'wide'],
      ['物料类别', 'PL_MC'],
      ['品牌', 'U_PPWH_NAME'],
      ['物料种类', coded('U_WL_WLZL', materialKinds)],
      ['单位', 'WL_JLDW'],
    ],
    // With a single choice no quantities exist, so SL is answered as an empty object. Otherwise
    // `one` is false, and spreading false adds no member.
    answer: (rows) => ({ MSG: commaList(rows, 'WL_MC'), ...(one && { SL: {} }) }),
  }
})
