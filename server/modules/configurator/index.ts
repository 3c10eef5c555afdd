/** Quotations that are put together room by room. */
import { refuse, type Application, type Row } from '../../app'
import { contains, declare, documentsOf, equals, from, list, nested, oneOf, until } from '../../declare'
import { addMenu } from '../../menu'
import { brandName, regionName, userName } from '../../names'
import { defineFor } from '../../rights'
import { idsOf } from '../../rows'
import { columns, isNumber, money, mustBeFilled, number, parametersFor, sentRows, sum, text } from '../../values'
import { knownMaterial, materialOf } from '../materials'
import { seed } from './rows'
import { totals } from './totals'

export const needs = ['customers', 'materials']

const menu = 'html/BJ/BJ_BJ/'
/** Watts for each square metre: of cooling, of floor heating, of radiators. */
const demand = { BJCS_XQLL: '220', BJCS_XQRL_D: '100', BJCS_XQRL_S: '120' }
/**
 * Names of user parameters; they are sent both with a quotation's view and with the defaults of a
 * new one, so the two screens must keep using the same pair.
 */
const pickerParameters = 'OQ00000339 OQ00000340'
/** The material classes of a system's first and second brand. */
const brandClasses: Record<string, string[]> = { 201803220001: ['A'], 201803220002: ['D', 'E'], 201803220003: ['D', 'C'] }

export default function configurator(app: Application) {
  addMenu(app, '销售管理', { name: '报价配置', url: `${menu}BJlist`, icon: 'quotation.svg', roles: ['XSGW', 'XSJL', 'ZJL'], rank: 25 })

  // An unknown id ends the request here, so callers read columns from the result without checking
  // it first.
  const item = (id: unknown) => app.find('BJPZ', 'BJPZ_ID', id) ?? refuse('配置项不存在！')
  const system = (id: unknown) => app.find('BJXT', 'BJXT_ID', id) ?? refuse('工程系统不存在！')
  // A quotation can be written for someone who has no customer record; then the mobile number
  // stands in as identity.
  const customerOf = ({ BJ_KHID, BJ_MOBILE }: Row) => BJ_KHID || BJ_MOBILE

  const all = declare(app, 'BJ_BJ', {
    title: '报价单',
    table: 'BJ',
    key: 'BJ_ID',
    id: 'ID',
    prefix: 'PZ',
    menu,
    company: 'BJ_KJDWID',
    filters: {
      BJRQS: from('BJRQ'),
      BJRQE: until('BJRQ'),
      BJXT: equals('BJ_BJXTID'),
      MOBILE: contains('BJ_MOBILE'),
      KHMC: contains('BJ_KHMC'),
      TXY: contains('BJ_TXY'),
      // Compared as numbers, since as text an area of "95" would rank above "120". Both bounds are
      // inclusive.
      MJS: (row, wanted) => number(row.BJ_ZMJ) >= number(wanted),
      MJE: (row, wanted) => number(row.BJ_ZMJ) <= number(wanted),
    },
    tabs: { member: 'ZT', inner: 'BJXX', codes: { 1: ({ BJ_ZT }) => BJ_ZT === '1', 2: ({ BJ_ZT }) => BJ_ZT === '2' } },
    // KHZJE adds up BJ_ZJE over the quotations of the same customer that this caller may see, the
    // row itself included if visible, so two callers can get different sums for one row. The
    // system's columns are spread after the row's and win where names coincide.
    show(row, caller): Row {
      const others = all.visible(caller).filter((other) => customerOf(other) === customerOf(row))
      return { ...row, ...system(row.BJ_BJXTID), KHZJE: money(sum(others, 'BJ_ZJE')) }
    },
    // The spread order matters: system columns, then the fixed demand, then the user's parameters
    // are laid over the stored row, and the looked-up names come last.
    view: (row, { user }) => ({
      BJ: nested([
        {
          ...row,
          ...system(row.BJ_BJXTID),
          ...demand,
          ...parametersFor(app, user, pickerParameters),
          PPMC: brandName(app, row.BJ_PPID),
          PPMC2: brandName(app, row.BJ_PPID2),
          KHDQ_DQMC: regionName(app, row.BJ_KHDQID),
          RQ: row.BJRQ,
        },
      ]),
    }),
    lines: {
      BJZB: {
        table: 'BJZB',
        parent: 'BJZB_ID',
        // Looking the section up before storing makes an unknown BJPZID fail the save, which the
        // unconditional lookups in `show` depend on.
        save: (section) => ({ ...columns('BJZB_', 'ZBXH MJ XQL', section), BJZB_BJPZID: item(section.BJPZID).BJPZ_ID }),
        show: (section) => ({ ...section, BJPZ_FJBZ: item(section.BJZB_BJPZID).BJPZ_FJBZ, BJPZMC: item(section.BJZB_BJPZID).BJPZ_MC }),
        as: nested,
      },
      BJMX: {
        table: 'BJMX',
        parent: 'BJMX_ID',
        // Both checks run before any column is copied, so totals and later views can rely on
        // numeric quantities and prices and on a WLID that the catalogue knows.
        save(line) {
          if (!isNumber(line.XQSL) || !isNumber(line.JG)) refuse('数量和价格必须是数字！')
          knownMaterial(app, line.WLID)
          return columns('BJMX_', 'ZBXH MXXH WLID XQSL JG TCWLID TC', line)
        },
        // A line stores only its section's number, so the section's BJPZID is found through
        // quotation and number together: a line with ZBXH 2 takes it from section 2 of the same
        // quotation. Matching on the number alone would hit other quotations. Without a match the
        // member is undefined.
        show: (line) => ({
          ...line,
          ...columns('', 'WL_MC WL_GG WL_EDZRL WL_EDZLL U_PPWH_NAME', materialOf(app, line.BJMX_WLID)),
          BJZB_BJPZID: app.table('BJZB').find(({ BJZB_ID, BJZB_ZBXH }) => BJZB_ID === line.BJMX_ID && BJZB_ZBXH === line.BJMX_ZBXH)
            ?.BJZB_BJPZID,
        }),
        as: nested,
      },
    },
    // Only state "2" locks a quotation; `void` keeps the guard from returning a value in the other
    // case.
    guard: ({ BJ_ZT }) => void (BJ_ZT === '2' && refuse('该报价已完成，不允许修改或删除！')),
    defaults: ({ user }) => ({ ...demand, CS: [parametersFor(app, user, pickerParameters)] }),
    // Totals are computed from the rows that were sent, so amounts in the head have no effect.
    // State and company are set only when nothing is stored yet; on a later save both are left out
    // of the result, and an edit by a user of another company does not move the quotation.
    save(head, members, { user }, stored) {
      const [sections, lines] = [sentRows(members.BJZB), sentRows(members.BJMX)]
      mustBeFilled(head, { KHMC: '客户名称' })
      if (!lines.length) refuse('物料信息不允许为空！')
      // Numbers are compared strictly, so lines and sections must send ZBXH in the same type. With
      // no sections at all this fails too, because at least one line is present by now.
      if (!lines.every((line) => sections.some(({ ZBXH }) => ZBXH === line.ZBXH))) refuse('物料所属的配置项不存在！')
      return {
        ...(!stored && { BJ_ZT: '1', BJ_KJDWID: user.KJDW }),
        ...columns('BJ_', 'KHID KHDQID KHMC MOBILE TXYID TXY PPID PPID2 BZ', head),
        ...totals(sections, lines),
        BJ_BJXTID: system(head.BJXTID).BJXT_ID,
        BJRQ: text(head.BJRQ),
      }
    },
  })
  // Seeding creates quotations through `all`, so it has to follow the declaration.
  seed(app, all)

  /** The brands that have equipment for a system, or all where the catalogue has none. */
  function brands(systemId: string, materialClass?: string) {
    // A given class replaces the test on U_WL_WLZL instead of adding to it. Materials without XT
    // never match.
    const equipment = app
      .table('WL')
      .filter(
        ({ XT, KTZL, U_WL_WLZL }) => XT?.includes(systemId) && (materialClass ? KTZL === materialClass : ['1', '5'].includes(U_WL_WLZL)),
      )
    return app
      .table('U_PPWH')
      .filter(
        (brand) => brand.U_PPWH_TYBZ === 'N' && (!equipment.length || equipment.some(({ U_PPWH_ID }) => U_PPWH_ID === brand.U_PPWH_ID)),
      )
  }

  defineFor(app, menu, {
    BJ_BJ_CANEDIT: (members, caller) => void all.editable(members, caller),
    // The customer is looked up among those offered to the caller, not in the whole table.
    // KH_MOBILE may hold several numbers separated by commas, of which the first is returned.
    BJ_BJ_GETKHBYID({ KHID }, caller) {
      const customer = documentsOf(app, 'KH').findOffered({ KHID }, caller)
      return {
        ...columns('', 'KH_KHID KH_MC KH_DQ KH_TXYID', customer),
        KH_MOBILE: text(customer.KH_MOBILE).split(',')[0],
        KHDQ_DQMC: regionName(app, customer.KH_DQ),
        KH_TXY: userName(app, customer.KH_TXYID),
      }
    },
    BJ_SELPP_RUN({ BJXTID }) {
      // System 201803220002 yields "D" and "E", hence two lists. One that is absent from the table
      // yields neither: the first list then falls back to the rule without a class, and the second
      // stays empty.
      const [first, second] = brandClasses[system(BJXTID).BJXT_ID] ?? []
      return { PP1: nested(brands(BJXTID, first)), PP2: nested(second ? brands(BJXTID, second) : []) }
    },
    /** `FJBZ` "A" asks for the chosen rooms and the system's fixed sections, "Y" for rooms. */
    BJ_SELPZ_RUN: list({
      rows({ FJBZ, ID, BJXTID }, caller) {
        const chosen = (row: Row) => oneOf('BJPZ_ID')(row, text(ID), caller)
        // Without an ID every room is returned, otherwise just the listed ones.
        if (FJBZ !== 'A') return app.table('BJPZ').filter((row) => row.BJPZ_FJBZ === 'Y' && (!ID || chosen(row)))
        // The flag of the system picks which column of the fixed sections is read; rooms lack both
        // columns, so they enter the result only by being chosen.
        const fixed = system(BJXTID).BJXT_FJBZ === 'Y' ? 'withRooms' : 'withoutRooms'
        return app.table('BJPZ').filter((row) => chosen(row) || row[fixed] === 'Y')
      },
      filters: { NOTIN: ({ BJPZ_ID }, wanted) => !idsOf(wanted).includes(BJPZ_ID) },
      show: (row) => columns('', 'BJPZ_ID BJPZ_FJBZ BJPZ_MC', row),
    }),
  })
}
