/** Bulletins: written and approved by some, then pushed to their receivers, whose reading is recorded. */
import { refuse, type Application, type Caller, type Row } from '../../app'
import { day, now } from '../../dates'
import { contains, documents, from, list, until } from '../../declare'
import { addMenu } from '../../menu'
import { departmentName, namesOf, userName, userNames } from '../../names'
import { officePhotos } from '../../photos'
import { byScope } from '../../rights'
import { idsOf } from '../../rows'
import { columns, number, text, yesNo } from '../../values'
import { defineProcess, taskOf } from '../../workflow'
import { seed } from './rows'

export const needs = ['messages']

export default function bulletins(app: Application) {
  addMenu(
    app,
    '办公协同',
    { name: '电子公告', url: 'html/oa/dzgglist', icon: 'bulletin.svg', rank: 30 },
    { name: '公告发布', url: 'html/oa/ggfblist', icon: 'msg-notice.svg', roles: ['XSJL', 'ZJL', 'CW', 'KF', 'AZDZ'], rank: 30 },
  )
  app.open('GGLB', 'GGLB_LBID GGLB_LBMC GGLB_TYBZ')

  // Climbs from a department to the one above it through BM_SJBM until one is in ids, or until
  // there is none above, which gives false. If ids holds 50, a user in a department directly below
  // 50 matches on the second call. The chain must not run in a circle, or the climb wouldn't end.
  const within = (department: string, ids: string[]): boolean =>
    !!department && (ids.includes(department) || within(app.name('BM', 'BM_BMID', department, 'BM_SJBM'), ids))
  /** A department stands for those below it too; a bulletin that names nobody is for everybody. */
  function receives({ DZGG_JSBMID, DZGG_JSRYGH }: Row, user: Row) {
    // The names add up: a user is reached by being listed or by belonging to a listed department.
    // Only when both fields are empty is everybody meant.
    return !(DZGG_JSBMID || DZGG_JSRYGH) || idsOf(DZGG_JSRYGH).includes(user.USRID) || within(user.BM, idsOf(DZGG_JSBMID))
  }
  // Users whose USRTYBZ is 'Y' are left out, so they neither get the push nor appear among those
  // who haven't read it.
  const receiversOf = (bulletin: Row): string[] =>
    app.table('USERS').flatMap((user) => (user.USRTYBZ !== 'Y' && receives(bulletin, user) ? [user.USRID] : []))
  // Being a receiver is not enough: until approval sets DZGG_FBZT to 'Y', the bulletin stays
  // hidden from those it is meant for.
  const isFor = (bulletin: Row, user: Row) => bulletin.DZGG_FBZT === 'Y' && receives(bulletin, user)
  // Compares text, a timestamp with a bare date. With 60 days to keep, a bulletin published 60
  // days ago still sorts after that date because of its time, and one published 61 days ago has
  // expired.
  const expired = ({ DZGG_FBRQ, DZGG_BLTS }: Row) => DZGG_FBRQ < day(-number(DZGG_BLTS))

  // The list of readers is taken out of what is sent; the caller learns only whether they have
  // read the bulletin themselves. The stored row isn't changed, as the result is a new object.
  function shown({ readers, ...bulletin }: Row, { user }: Caller): Row {
    const kind = app.name('GGLB', 'GGLB_LBID', bulletin.DZGG_LBID, 'GGLB_LBMC')
    const author = userName(app, bulletin.DZGG_CJRID)
    return {
      ...bulletin,
      GGLB_LBMC: kind,
      LBMC: kind,
      DZGG_CJR: author,
      FBRYMC: author,
      FBZT: bulletin.DZGG_FBZT === 'Y' ? '已发布' : '未发布',
      LLZT: yesNo(readers.includes(user.USRID)),
      JSBMMC: namesOf(app, departmentName, bulletin.DZGG_JSBMID),
      JSRYMC: userNames(app, idsOf(bulletin.DZGG_JSRYGH)),
    }
  }

  const words = contains('DZGG_GGBH', 'DZGG_GGBT', 'DZGG_GGNR')
  const written = documents(app, {
    title: '公告',
    table: 'DZGG',
    key: 'DZGG_GGBH',
    id: 'GGID',
    prefix: 'GG',
    menu: 'html/oa/ggfblist',
    approval: { process: 'GG_GGFB', summary: (bulletin) => bulletin.DZGG_GGBT },
    filters: { SWLX: byScope(app, 'DZGG_WFINST'), GGXX: words, FBRQB: from('DZGG_CJSJ'), FBRQE: until('DZGG_CJSJ') },
    show: shown,
    save(head, _, { user, files }, stored) {
      if (!app.find('GGLB', 'GGLB_LBID', head.GGLX)) refuse('公告类型不存在！')
      if (!text(head.GGBT) || !text(head.GGNR)) refuse('公告标题和公告内容不允许为空！')
      // The pattern also turns down leading zeros, signs and fractions: '60' passes, while '0',
      // '060' and '10000' are refused.
      if (!/^[1-9]\d{0,3}$/.test(text(head.BLTS))) refuse('保留天数必须是1至9999的整数！')
      // A new bulletin starts unpublished and with an empty list of readers, which must be there
      // because shown looks into it at once. An edit leaves these fields out, and so can neither
      // publish a bulletin nor change its author.
      return {
        ...(!stored && { DZGG_CJRID: user.USRID, DZGG_CJSJ: now(), DZGG_FBZT: 'N', DZGG_FBRQ: '', readers: [] }),
        ...columns('DZGG_', 'LBID=GGLX GGBT GGNR JSBMID JSRYGH=JSRYID BLTS', head),
        DZGG_TPLJ: officePhotos(app, 'DZGG', files),
      }
    },
  })

  defineProcess(app, {
    id: 'GG_GGFB',
    name: '公告发布审批',
    view: 'oa/ggfbview',
    steps: [
      { id: '0010', name: '撰写公告' },
      { id: '0020', name: '总经理审批', roles: ['ZJL'] },
    ],
    // A rejected bulletin is left as it is, with DZGG_FBZT still 'N'. An instance without a
    // bulletin is passed over.
    ended(instance, approved) {
      const bulletin = written.byInstance(instance)
      if (!bulletin || !approved) return
      // State and date are set together, since the receivers' list sorts by DZGG_FBRQ and the
      // expiry is counted from it.
      Object.assign(bulletin, { DZGG_FBZT: 'Y', DZGG_FBRQ: now() })
      const { DZGG_GGBH: GGID, DZGG_GGBT: TITLE, DZGG_GGNR: CONTENT } = bulletin
      // The push opens the bulletin, which is no news to those who wrote and approved it.
      const handlers = taskOf(app, instance).passed.map(({ user }) => user)
      // Whoever passed a step of the task is taken out of the push, even if the bulletin is
      // addressed to them. They still count as receivers elsewhere, for instance among those who
      // haven't read it.
      const others = receiversOf(bulletin).filter((id) => !handlers.includes(id))
      app.push(others, { type: '1020', kind: 'N', title: TITLE }, { GGID, TITLE, CREATER: userName(app, bulletin.DZGG_CJRID), CONTENT })
    },
  })

  /** Receivers need no module for it: a message leads them there. */
  function readable({ GGID }: Row, caller: Caller) {
    // Receivers of a published bulletin get it directly; all others go through written.find with
    // their own rights. Those who call this use the result without testing it for null.
    const bulletin = written.byKey(GGID)
    return bulletin && isFor(bulletin, caller.user) ? bulletin : written.find({ GGID }, caller)
  }

  app.define({
    OA_GETGGFBLIST: written.list(),
    SAVEDZGG: (members, caller) => written.save({ TYPE: members.SAVETYPE, BDO: members }, caller),
    OA_DELETEDZGG: written.remove,
    OA_GETDZGGLIST: list({
      rows: (_, { user }) =>
        written
          .all()
          .filter((bulletin) => isFor(bulletin, user))
          .sort((a, b) => b.DZGG_FBRQ.localeCompare(a.DZGG_FBRQ)),
      filters: {
        GGXX: words,
        FBRQB: from('DZGG_FBRQ'),
        FBRQE: until('DZGG_FBRQ'),
        // Only 'N' narrows the list, to what the caller hasn't read yet; with another value the
        // bulletin stays in whether read or not.
        LLZT: ({ readers }, wanted, { user }) => wanted !== 'N' || !readers.includes(user.USRID),
        // Expired bulletins appear only when 'Y' is asked for; any other value given to this
        // filter drops them.
        GGGQ: (bulletin, wanted) => wanted === 'Y' || !expired(bulletin),
      },
      show: shown,
    }),
    OA_GETDZGGVIEW(members, caller) {
      // Other kinds of view, such as opening a bulletin to edit it, go to the document's own view
      // and leave no trace among the readers.
      if (members.VIEWTYPE !== 'VIEW') return written.view(members, caller)
      const bulletin = readable(members, caller)
      // Only a receiver of a published bulletin is recorded, so an author who looks at a draft
      // doesn't count as a reader. The set keeps each reader once, and as this happens before
      // shown, the answer already says that it has been read.
      if (isFor(bulletin, caller.user)) bulletin.readers = [...new Set([...bulletin.readers, caller.user.USRID])]
      return shown(bulletin, caller)
    },
    OA_GETDZGGLLJL(members, caller) {
      const bulletin = readable(members, caller)
      const { JSBMMC, JSRYMC } = shown(bulletin, caller)
      // Worked out from the present users and departments, not from those at the time of
      // publishing. Somebody who joins an addressed department later appears here as not having
      // read it.
      const waiting = receiversOf(bulletin).filter((id) => !bulletin.readers.includes(id))
      return { JSBMMC, JSRYMC, READER: userNames(app, bulletin.readers), NOREADER: userNames(app, waiting) }
    },
  })

  seed(app, written, receiversOf)
}
