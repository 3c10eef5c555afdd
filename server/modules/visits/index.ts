/** Customer visits with their photos. A work log is the same record, seen from its sales order. */
import { refuse, type Application, type Caller, type Row } from '../../app'
import { day, dayOf, daysSince, month, thisYear } from '../../dates'
import { contains, declare, documentsOf, equals, from, list, until } from '../../declare'
import { addMenu } from '../../menu'
import { communityName, departmentName, regionName, userName } from '../../names'
import { photoList, photosOf, replacePhotos } from '../../photos'
import { anyModule, reaches } from '../../rights'
import { columns, money, parametersFor, sentRows, sum, text } from '../../values'
import { noteTypes } from '../deliveries/note'
import { shown, total } from '../orders'
import { seed } from './rows'

export const needs = ['orders']

const sellers = ['XSGW', 'GCXS', 'XSJL', 'ZJL']
const headColumns =
  'KHBF_XKHBZ KHBF_KHID KHBF_KHMC KHBF_KHDH KHBF_QY KHBF_XQ KHBF_UNIT KHBF_NO KHBF_ROOM KHBF_KHDZ KHBF_BFDXZW KHBF_BFRQ KHBF_BZ KHBF_LOCATION KHBF_BMID KHBF_SOID'

/** What the customer of a visit has ordered, and how often they were visited. */
function figures(app: Application, { KHBF_KHID: customer }: Row) {
  // The test for `customer` keeps a visit without a customer number from collecting the orders
  // that have none either.
  const signed = app.table('SO').filter(({ SO_KHID, SO_ZT }) => customer && SO_KHID === customer && SO_ZT === 'F')
  // A period is the beginning of a date, so 2025 matches 2025-11-03, and a month works the same
  // way.
  const within = (period: unknown) => signed.filter(({ DDRQ }) => text(DDRQ).startsWith(String(period)))
  const worth = (period: unknown) => money(sum(within(period), ({ SO_SOID }) => total(app, SO_SOID)))
  // A sales note counts once it has its `SOTH_SJRQ`. One such note is enough to take its order out
  // of the waiting ones, even if more is to be delivered.
  const issued = app.table('SOTH').filter(({ SOTH_LX, SOTH_SJRQ }) => SOTH_LX === noteTypes.sales && SOTH_SJRQ)
  const delivered = new Set(issued.map(({ SOTH_SOID }) => SOTH_SOID))
  // An order date that yields no number of days counts as 0; a single NaN would otherwise spoil
  // the maximum below.
  const waiting = signed.filter(({ SO_SOID }) => !delivered.has(SO_SOID)).map(({ DDRQ }) => daysSince(DDRQ) || 0)
  // `WFHZQ` is the longest wait: 3 and 12 days give "12", and no waiting order gives "0". A visit
  // without a customer number counts as that customer's one visit.
  return {
    BFCS: String(customer ? app.table('KHBF').filter(({ KHBF_KHID }) => KHBF_KHID === customer).length : 1),
    BNDDE: worth(thisYear()),
    SNDDE: worth(Number(thisYear()) - 1),
    BYDDE: worth(month()),
    SYDDE: worth(month(-1)),
    BYDDS: String(within(month()).length),
    SYDDS: String(within(month(-1)).length),
    WFHZQ: String(Math.max(0, ...waiting)),
  }
}

export default function customerVisits(app: Application) {
  addMenu(
    app,
    '客户管理',
    { name: '客户拜访', url: 'html/BS/BS_KHBF/khbflist', icon: 'visit.svg', roles: sellers },
    { name: '工作日志', url: 'html/BS/BS_GZRZ/gzrzlist', icon: 'work-log.svg', roles: sellers },
  )
  // `OQ00000295` is "N" apart from the two keys ending in roles of `sellers`; `photosAfter` reads
  // it before letting older photos go.
  app.setParameters({ OQ00000294: 'Y', OQ00000295: 'N', 'OQ00000295@XSJL': 'Y', 'OQ00000295@ZJL': 'Y' })

  /** Without an order, the visit's own customer and writer stand in its place. */
  function show(row: Row): Row {
    // The fallbacks below use `??`, so an empty text in an existing order is shown as it is and
    // not replaced by that of the visit.
    const order = app.find('SO', 'SO_SOID', row.KHBF_SOID)
    return {
      ...row,
      // The photos' lock and their caption go by the day.
      KHBF_IMAGE: photoList(photosOf(row.KHBF_IMAGE).map((photo) => ({ ...photo, CJSJ: dayOf(photo.CJSJ) }))),
      BFRQ: row.KHBF_BFRQ,
      U_SO_KHMC: order?.U_SO_KHMC ?? row.KHBF_KHMC,
      U_SO_KHDZ: order?.U_SO_KHDZ ?? row.KHBF_KHDZ,
      U_SO_KHDH: order?.U_SO_KHDH ?? row.KHBF_KHDH,
      SO_TXY: userName(app, order?.SO_TXYID ?? row.KHBF_CJRID),
    }
  }

  // Works out the new photo list of a visit. The sent rows name the photos that remain, so a
  // stored one whose number is missing from them is to be deleted.
  function photosAfter(stored: Row | undefined, { IMG }: Row, { user, files }: Caller) {
    const sent = sentRows(IMG).map(({ XH }) => text(XH))
    // A visit can't be saved without at least one photo row.
    if (!sent.length) refuse('请添加图片！')
    // With 1 and 2 stored and just 2 sent, photo 1 goes; if it wasn't taken today, the parameter
    // has to allow that.
    const olderOneGoes = photosOf(stored?.KHBF_IMAGE).some(({ XH, CJSJ }) => !sent.includes(XH) && !CJSJ.startsWith(day()))
    if (olderOneGoes && app.parameter('OQ00000295', user) !== 'Y') refuse('不允许删除非当天的照片！')
    return replacePhotos(app, stored?.KHBF_IMAGE, { folder: 'KHBF', IMG, files })
  }

  const visits = declare(
    app,
    'BS_KHBF',
    {
      title: '拜访记录',
      table: 'KHBF',
      key: 'KHBF_ID',
      id: 'KHBFID',
      prefix: 'BF',
      menu: ['html/BS/BS_KHBF/', 'html/BS/BS_GZRZ/'],
      company: 'KHBF_KJDWID',
      owner: 'KHBF_CJRID',
      filters: {
        KHXX: contains('KHBF_KHID', 'KHBF_KHMC', 'KHBF_KHDZ', 'KHBF_KHDH'),
        WHR: contains('KHBF_WHR'),
        SOID: contains('KHBF_SOID'),
        BFRQS: from('KHBF_BFRQ'),
        BFRQE: until('KHBF_BFRQ'),
      },
      show,
      // `KHMC`, `KHDZ` and `KHDH` come from the visit itself, while the `U_SO_` columns of `show`
      // prefer the sales order. The two sets can differ.
      view: (row, { user }) => ({
        ...show(row),
        ...figures(app, row),
        ...parametersFor(app, user, 'OQ00000294 OQ00000295'),
        KHMC: row.KHBF_KHMC,
        KHDZ: row.KHBF_KHDZ,
        KHDH: row.KHBF_KHDH,
        BM_MC: departmentName(app, row.KHBF_BMID),
        KHDQ_DQMC: regionName(app, row.KHBF_QY),
        U_XQWH_MC: communityName(app, row.KHBF_XQ),
      }),
      save(head, members, caller, stored) {
        const { user } = caller
        const customer = app.find('KH', 'KH_KHID', head.KHBF_KHID)
        // The customer has to exist and also lie within the companies the user reaches; otherwise
        // it is treated as unknown.
        const isKnown = customer && reaches(app, user, { menu: anyModule, company: 'KH_KJDWID' })(customer)
        // A new customer, marked "Y", needs a name and must not carry a number. Any other visit
        // needs a known customer, and its name alone isn't enough.
        if (head.KHBF_XKHBZ === 'Y' ? !text(head.KHBF_KHMC) || head.KHBF_KHID : !isKnown) refuse('客户不存在！')
        if (!text(head.KHBF_LOCATION) || !text(head.KHBF_BFRQ)) refuse('定位和拜访日期不允许为空！')
        // The result isn't used; the call is there to refuse an order that isn't offered to the
        // caller.
        if (head.KHBF_SOID) documentsOf(app, 'SO').findOffered({ SOID: head.KHBF_SOID }, caller)
        // The company stays that of the first save, while `KHBF_WHR` and `WHRQ` are set anew by
        // every save. The photos come last, after the checks above have had their chance to
        // refuse.
        return {
          // An order doesn't follow the visit to another customer.
          KHBF_SOID: stored && stored.KHBF_KHID === head.KHBF_KHID ? stored.KHBF_SOID : '',
          ...columns('', headColumns, head),
          KHBF_KJDWID: stored?.KHBF_KJDWID ?? user.KJDW,
          KHBF_WHR: user.USRNAME,
          WHRQ: day(),
          KHBF_IMAGE: photosAfter(stored, members, caller),
        }
      },
    },
    'RUN VIEW',
  )
  seed(app, visits)

  app.define({
    // The page sends the number inside `BDO` under its column name, but the declaration reads it
    // as `KHBFID`. The deletion below translates `BFID` in the same way.
    SAVEKHBF: (members, caller) => visits.save({ ...members, KHBFID: members.BDO?.KHBF_ID }, caller),
    BS_KHBF_DEL: ({ BDO }, caller) => visits.remove({ KHBFID: BDO?.BFID }, caller),
    DLG_SELBF_RUN: list({
      // Lists the sales orders offered to the caller, the same source that the save of a visit
      // checks a linked order against.
      rows: (_, caller) => documentsOf(app, 'SO').offered(caller),
      filters: { KHID: contains('SO_KHID'), SOZT: equals('SO_ZT'), SOID: contains('SO_SOID'), CJRQS: from('DDRQ'), CJRQE: until('DDRQ') },
      // `shown` is spread last, so its columns win over `SO_AZDZ` if it brings one of that name.
      show: (order) => ({ SO_AZDZ: order.U_SO_KHDZ, ...shown(app, order) }),
    }),
  })
}
