/*
 * Gives the report pages of the car edition fixed extras, without asking the server. Small objects
 * for the shop, months and dates are spread into larger ones, a table pairs these with page paths,
 * and the default export makes one entry of each path. Months and days are worked out once, at
 * import, so the test clock must be set by then.
 */
import { monthOf, monthStart, today } from '@/logic/values'
import type { Openings } from '../openings'

const store = { sKJDWID: '02', sKJDWJC: '浦东奥迪店', sKJDWMC: '浦东奥迪店', sGSMC: '浦东奥迪店' }
const months = { sYFS: monthOf(), sYFE: monthOf() }
const named = (sID: string, sNAME: string) => ({ sID, sNAME, ...store, ...months })
/**
 * The name goes into both keys: dates('PGRQ') gives sPGRQS, the month's start, and sPGRQE, today.
 */
const dates = (name: string) => ({ [`s${name}S`]: monthStart(), [`s${name}E`]: today() })
const brand = { sPIID: '01', sPPMC: '奥迪', ...store, sCXYF: monthOf(), ...dates('DATE') }
/**
 * The later keys win: sPIID turns from 01 into 0101, while shop, month and dates stay those of
 * brand.
 */
const series = { ...brand, sPIID: '0101', sPPMC: '奥迪A4L' }

/** Extras, and the frames that are opened with them. */
const frames: [extras: object, pages: string][] = [
  ...['flcz', 'jctc', 'kdj', 'ywml'].flatMap((name): [object, string][] => [
    [named('1', '豪华品牌'), `sh/${name}/${name}list_gs`],
    [named('02', '浦东奥迪店'), `sh/${name}/${name}gs_lx`],
    [named('2', '钣金喷漆'), `sh/${name}/${name}view`],
    [named('2', '保险理赔'), `sh/${name}/bxlpsg`],
  ]),
  [named('1', '豪华品牌'), 'sh/spyw/spywpp_lx'],
  [named('XBSL', '续保'), 'sh/spyw/spywview'],
  [{ ...store, ...months, sCXMC: '奥迪' }, 'sh/shjptj/shjptjview sh/shjptj/shjptjnf'],
  [{ ...store, sFLID: '202', sFLMC: '售后(车间)' }, 'sh/ry/ryview sh/ry/ryedit'],
  [brand, 'sobb/xstjrb/xstjrbview sobb/xstjrb/xstjrbedit sobb/sodd/soddview sobb/sodd/soddmd sobb/kcqk/kcqkview sobb/kcqk/kcqkmdkc'],
  [brand, 'sobb/dctj/dctjview sobb/dctj/dctjedit sobb/jptj/jptjview sobb/jptj/jptjedit'],
  [series, 'sobb/sodd/soddedit sobb/sodd/soddview1 sobb/kcqk/kcqkedit'],
  [{ ...store, ...dates('DJRQ') }, 'sobb/kll/kllview'],
  [{ sLXID: 'CX_DKJGJE', sLXMC: '贷款机构金额' }, 'sobb/spyw/spywview'],
  [{ sID: '2', sNAME: '库龄8-15天', sCJRQE: today() }, 'uc/esckc/esckcview'],
  [{ sID: 'P01', sNAME: '戴志刚', ...dates('PGRQ') }, 'uc/pgsph/pgsphview'],
  [{ sID: 'S01', sNAME: '潘亮', ...dates('CJRQ') }, 'uc/xsyph/xsyphview'],
]

/**
 * 'sh/ry/ryview sh/ry/ryedit' becomes two entries under html/car/ that share one extras object. A
 * path in two rows would keep only the last.
 */
export default {
  ...Object.fromEntries(frames.flatMap(([extras, pages]) => pages.split(' ').map((page) => [`html/car/${page}`, { extras }]))),
  // No frame shows this list.
  'html/car/sobb/xstjrb/xstjrbview_sub': { extras: { xPIID: brand.sPIID } },
} satisfies Openings
