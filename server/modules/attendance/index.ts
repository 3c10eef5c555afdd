/** Check-ins and position reports. Users see their own; who has the module of tracks also sees the positions of colleagues. */
import { refuse, type Application, type Caller, type Row } from '../../app'
import { day, now } from '../../dates'
import { from, list, until } from '../../declare'
import { addMenu } from '../../menu'
import { officePhotos } from '../../photos'
import { companiesOf, hasModule, mustHaveModule } from '../../rights'
import { isNumber, text } from '../../values'
import { checkIns, positions } from './rows'

/**
 * These paths are both the addresses in the menu and the keys by which hasModule and
 * mustHaveModule check rights. Used as constants, the two can't drift apart.
 */
const attendance = 'html/oa/qiandao'
const reports = 'html/oa/wzsb'
const tracks = 'html/oa/wzgj'
const kindNames: Row = { D: '签到', T: '签退' }

/**
 * Used for check-ins and position reports alike, before a row is built. A missing remark counts as
 * empty, and one of exactly 250 characters still passes.
 */
function mustBePlace(longitude: unknown, latitude: unknown, remark: unknown) {
  if (!isNumber(longitude) || !isNumber(latitude)) refuse('当前位置无效！')
  if (String(remark ?? '').length > 250) refuse('内容超长！')
}

export default function fieldReports(app: Application) {
  addMenu(
    app,
    '办公协同',
    { name: '考勤', url: attendance, icon: 'attendance.svg', rank: 20 },
    { name: '位置上报', url: reports, icon: 'map.svg' },
    { name: '位置轨迹', url: tracks, icon: 'track.svg', roles: ['XSJL', 'ZJL', 'AZDZ'] },
  )
  app.setParameters({ OQ00000353: 'Y' })
  // Both hold the newest first.
  app.seedLater('QDMX', () => checkIns(app))
  app.seedLater('USERPOS', () => positions(app))

  // The module check sits in here, so the list, the single view and the question for the next kind
  // all refuse users without the module. The filter keeps the table's order, newest first.
  function ownCheckIns({ user }: Caller) {
    mustHaveModule(app, user, attendance)
    return app.table('QDMX').filter(({ QDMX_USERID }) => QDMX_USERID === user.USRID)
  }
  /** Each day begins with a sign-in; then the kinds take turns. */
  function nextKind(caller: Caller) {
    // The first row is the latest one. A sign-in of today leads to 'T', a sign-out of today to 'D'
    // again. A sign-in of yesterday without a sign-out also leads to 'D', so a forgotten sign-out
    // doesn't block the next morning.
    const [last] = ownCheckIns(caller)
    return last?.QDMX_QDLX === 'D' && last.QDMX_QDSJ.startsWith(day()) ? 'T' : 'D'
  }

  // Users may always see themselves. For anybody else two things must hold: that person's company
  // is among those of the user, and the user has the module of tracks.
  function mustSee(userId: unknown, { user }: Caller) {
    const isColleague = companiesOf(app, user).includes(app.name('USERS', 'USRID', userId, 'KJDW'))
    if (userId !== user.USRID && !(isColleague && hasModule(app, user, tracks))) refuse('没有查看此人员位置的权限！')
  }
  // Shared by both ways of reporting. The row goes to the front to keep the newest first, and a
  // SBLX other than 'A' is stored as 'M', so the view has just two cases to name.
  function report({ JD, WD, SBLX, SM, ADDR }: Row, { user, files }: Caller) {
    mustBePlace(JD, WD, SM)
    app.table('USERPOS').unshift({
      USERPOS_ID: app.next('USERPOS'),
      USERPOS_USERID: user.USRID,
      USERPOS_WHSJ: now(),
      USERPOS_JD: text(JD),
      USERPOS_WD: text(WD),
      USERPOS_ADDR: text(ADDR),
      USERPOS_SBLX: SBLX === 'A' ? 'A' : 'M',
      USERPOS_SM: text(SM),
      USERPOS_TPLJ: officePhotos(app, 'USERPOS', files),
    })
  }

  app.define({
    OA_GETNEWQDLX: (_, caller) => ({ QDLX: nextKind(caller) }),
    // The client sends the kind it believes is due, and it is compared with the kind computed
    // afresh. If a sign-in is sent twice, the second finds 'T' due and is refused, so no double
    // row arises.
    ADDQD({ QDDZ, HZB, ZZB, CONTENT, YCBZ, QDLX }, caller) {
      const kind = QDLX === 'D' ? 'D' : 'T'
      if (kind !== nextKind(caller)) refuse(kind === 'D' ? '已经签到，请勿重复提交！' : '尚未签到或已经签退！')
      // ZZB is the longitude and HZB the latitude, so they are passed in the reverse of the order
      // in which the request names them.
      mustBePlace(ZZB, HZB, CONTENT)
      app.table('QDMX').unshift({
        QDMX_QDID: app.next('QDMX'),
        QDMX_USERID: caller.user.USRID,
        QDMX_QDLX: kind,
        QDMX_QDSJ: now(),
        QDMX_ADD: text(QDDZ),
        QDMX_HZB: text(HZB),
        QDMX_ZZB: text(ZZB),
        QDMX_SM: text(CONTENT),
        QDMX_YCBZ: YCBZ === 'Y' ? '是' : '否',
        QDMX_TPLJ: officePhotos(app, 'QD', caller.files),
      })
    },
    OA_GETQIANDAOLIST: list({ rows: (_, caller) => ownCheckIns(caller), filters: { QDRQB: from('QDMX_QDSJ'), QDRQE: until('QDMX_QDSJ') } }),
    // The search covers only the caller's own rows, so the id of a colleague's check-in gets the
    // same answer as an id that doesn't exist.
    OA_GETQIANDAOVIEW({ QDID }, caller) {
      const row = ownCheckIns(caller).find(({ QDMX_QDID }) => QDMX_QDID === text(QDID)) ?? refuse('考勤记录不存在！')
      return { ...row, QDMX_QDLX: kindNames[row.QDMX_QDLX] }
    },

    SYS_ADDUSERPOS: report,
    // This way asks for the module of reports before it hands over to the shared function, which
    // checks only the place and the remark.
    ADDUSERPOS(members, caller) {
      mustHaveModule(app, caller.user, reports)
      report(members, caller)
    },
    OA_GETUSERPOSLIST: list({
      rows({ SBUSERID }, caller) {
        mustSee(SBUSERID, caller)
        return app.table('USERPOS').filter(({ USERPOS_USERID }) => USERPOS_USERID === SBUSERID)
      },
      filters: { SBRQB: from('USERPOS_WHSJ'), SBRQE: until('USERPOS_WHSJ') },
    }),
    // The request names a position and not a person, so the row must be found first; its owner
    // then decides whether the caller may see it.
    OA_GETUSERPOSVIEW({ POSID }, caller) {
      const row = app.find('USERPOS', 'USERPOS_ID', POSID) ?? refuse('上报记录不存在！')
      mustSee(row.USERPOS_USERID, caller)
      return { ...row, USERPOS_SBLX: row.USERPOS_SBLX === 'A' ? '自动上报' : '手动上报' }
    },
  })
}
