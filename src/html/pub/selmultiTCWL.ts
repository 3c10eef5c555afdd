/*
 * Offers materials and packages for one section of a quotation and answers with the chosen rows
 * and their quantities. Values from the opener preset the filters, and the section decides which
 * of them are locked. Paging shares a flag with the rest of the page's closure, so the first
 * request differs from the later ones.
 */
import { definePicker } from '@/kit'
import { brands, fixedChoice, materialKinds, tableChoice } from '@/logic/choices'
import { commaList, textOf } from '@/logic/values'
import { materialConditions, packageCondition } from '@/features/orders/linePicker'

/** Sections of a quotation with the conditions that the user can't change there; rooms and equipment fix most. */
const fixedIn: Record<string, string[]> = {
  999999990002: ['WLZL', 'CPXL'],
  999999990003: [],
  999999990004: ['CPXL'],
}
/**
 * Locked in a section that has no entry in `fixedIn`; the kind of material stays open there.
 */
const fixedInRooms = ['KTZL', 'PP', 'CPXL', 'XT']

/** Materials and packages for one section of a quotation, with a quantity for each. */
export default definePicker(({ extra, window }) => {
  const section = extra('BJPZID')
  const packages = extra('ISQYTC', 'N') === 'Y'
  // An empty list counts as an entry, since ?? falls back only on null or undefined: 999999990003
  // locks nothing, while an unlisted section locks four filters. The numeric keys are strings at
  // run time, so the section's text finds them.
  const fixed = (name: string) => (fixedIn[section] ?? fixedInRooms).includes(name)
  // A kind whose code occurs in OQ00000339 is left out, except the preset one, which has to stay
  // among the options for the select to show it.
  const kinds = Object.entries(materialKinds).filter(([code]) => code === extra('WLZL') || !extra('OQ00000339').includes(code))
  let first = true

  return {
    title: '选择套餐物料',
    type: 'TCWL',
    many: true,
    quantities: true,
    operation: 'DLG_SELTCWL_RUN',
    shape: 'con',
    order:
      'PAGEINDEX PAGESIZE WLID WLMC WLGG WLZL WLLB ISTC ISQYTC KTZL PP XT ISFIRST ISFILTERZLL ZLL ZMJ BJXTID ISFILTERMJ MJ SYMJB SYMJE CPXL BJPZID',
    // Has a side effect: the first call yields ISFIRST "Y" and each later one "N", so it must run
    // just once per request.
    paging({ index, size }) {
      const ISFIRST = first ? 'Y' : 'N'
      first = false
      return { PAGEINDEX: String(index), PAGESIZE: String(size), ISFIRST }
    },
    members: {
      ISQYTC: packages ? 'Y' : 'N',
      ISFILTERZLL: extra('ISFILTERZLL'),
      ZLL: extra('ZLL', '0'),
      ZMJ: extra('ZMJ', '0'),
      BJXTID: extra('BJXTID'),
      ISFILTERMJ: extra('ISFILTERMJ'),
      MJ: extra('MJ', '0'),
      BJPZID: section,
    },
    query: [
      ...materialConditions,
      { name: 'WLZL', label: '物料种类', kind: 'select', options: [['', '全部'], ...kinds], value: extra('WLZL'), locked: fixed('WLZL') },
      { name: 'WLLB', label: '物料类别', pick: ['html/pub/selPL', { sMulti: 'Y' }] },
      {
        name: 'KTZL',
        label: '物料分类',
        pick: fixedChoice('选择物料分类', 'A,B,C,D,E,', '空调外机,空调内机,散热片,锅炉,分水器,全部'),
        value: { ID: extra('KTZL'), MSG: extra('KTZLMC') },
        locked: fixed('KTZL'),
        live: true,
      },
      {
        name: 'PP',
        label: '品牌',
        pick: brands('U_PPWH_NAME', true),
        value: { ID: extra('BJPPID'), MSG: extra('BJPPMC') },
        locked: fixed('PP'),
        live: true,
      },
      {
        name: 'CPXL',
        label: '产品系列',
        // A function, since the brand may have changed after the page was built and the series
        // picker needs the present one.
        pick: ({ values, shown }) => ['html/pub/selCPXL', { PPID: values.PP, PPMC: shown('PP') }],
        value: { ID: extra('CPXLID'), MSG: extra('CPXLMC') },
        locked: fixed('CPXL'),
        live: true,
      },
      {
        name: 'XT',
        label: '系统',
        pick: tableChoice('选择系统', 'BJXT', 'BJXT_ID as ID, BJXT_MC as MSG', { BJXT_TYBZ: 'N' }, 'BJXT_ID', true),
        value: { ID: extra('BJXTID'), MSG: extra('BJXTMC') },
        locked: fixed('XT'),
        live: true,
      },
      packageCondition('ISTC', packages),
      { name: 'SYMJB', label: '适用面积(起)', kind: 'number', live: true },
      { name: 'SYMJE', label: '适用面积(止)', kind: 'number', live: true },
    ],
    reset: true,
    key: 'WLID',
    text: 'WLMC - WLGG',
    facts: [
      ['可用库存', ({ SL }) => (extra('OQ00000340') === 'Y' ? SL : '0')],
      ['产地', 'WL_CD'],
      ['建议价格', 'JG', 'strong'],
      ['比例', 'BL'],
      ['商品特性', 'SPXNPH_MC'],
      ['适用面积', ({ WL_SYMJ }) => textOf(WL_SYMJ) && `${WL_SYMJ} ㎡`],
    ],
    button: {
      caption: '旋转',
      run() {
        window.orientation.value = window.orientation.value === 'portrait' ? 'landscape' : 'portrait'
      },
    },
    // WLXX is no JSON, as its names and values stand without quotes: material A1 with quantity 2
    // gives "[{WLID:A1,SL:2}]". A reader that expects JSON would refuse it.
    answer: (rows, quantityOf) => ({
      WLID: commaList(rows, 'WLID'),
      WLXX: `[${rows.map((row) => `{WLID:${row.WLID},SL:${quantityOf(row)}}`).join(',')}]`,
      BJPZID: section,
    }),
  }
})
