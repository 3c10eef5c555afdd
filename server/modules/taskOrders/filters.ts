/** What the lists of task orders can be asked, here and in the installers' modules. */
import type { Application, Row } from '../../app'
import { anyOf, asShown, contains, equals, from, oneOf, until, type Filter } from '../../declare'
import { byScope } from '../../rights'
import { crewOf, partsOf, progressOf } from './order'

/**
 * Ties the names a list request may send to tests on an order. Some read the order's own columns,
 * others its crew or steps, and the progress tests read what `progressOf` works out instead of the
 * stored row. A crew test passes as soon as one crew row has the wanted value.
 */
export function orderFilters(app: Application): Record<string, Filter> {
  const progress = (filter: Filter) => asShown((order) => progressOf(app, order), filter)
  const inCrew = (column: string) => (order: Row, wanted: string) => crewOf(app, order).some((row) => row[column] === wanted)

  // `SHZT` takes "SH" to mean state "F" and any other value to mean "I".
  return {
    SWLX: byScope(app, 'U_GCRWD_WFINST'),
    TYPE: equals('U_GCRWD_TYPE'),
    KJDWID: equals('U_GCRWD_KJDWID'),
    BJLLID: equals('U_GCRWD_BJLLID'),
    RWDID: contains('U_GCRWD_ID'),
    KHID: contains('U_GCRWD_KHID'),
    KHXX: contains('U_GCRWD_KHMC', 'U_GCRWD_KHDZ', 'U_GCRWD_KHDH', 'KHDQ_DQMC'),
    CJRQS: from('U_GCRWD_CJRQ'),
    CJRQE: until('U_GCRWD_CJRQ'),
    FWRQS: from('U_GCRWD_FWRQ'),
    FWRQE: until('U_GCRWD_FWRQ'),
    JYFWRQS: from('JYFWRQ'),
    JYFWRQE: until('JYFWRQ'),
    SGZT: oneOf('U_GCRWD_ZT'),
    RWLX: anyOf('U_GCRWD_RWLX'),
    XTXX: anyOf('U_GCRWD_XTMC', 'U_GCRWD_BCXTXX'),
    DQFWR: inCrew('U_GCRWPG_RYID'),
    DQJLR: inCrew('U_GCRWPG_JLID'),
    JDZT: progress(oneOf('GCJD_JDZT')),
    GCJD: progress(oneOf('GCJD_RWLX')),
    GCRWDJDMC: progress(equals('GCRWDJD_XTJDMC')),
    SHZT: progress(({ SHZT }, wanted) => SHZT === (wanted === 'SH' ? 'F' : 'I')),
    // One step whose remark contains the text is enough. The remark must be a string, which
    // `addStandardSteps` ensures by starting it empty.
    MIMAGEBZ: (order, wanted) => partsOf(app, order, 'GCRWDJD').some(({ GCRWDJD_BZ }) => GCRWDJD_BZ.includes(wanted)),
  }
}
