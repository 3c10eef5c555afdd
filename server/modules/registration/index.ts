/** Registration of prospective customers, in its ordinary form and in the editions of two clients. */
import type { Application } from '../../app'
import { addMenu, clientEditions } from '../../menu'
import { text } from '../../values'
import { defineEditions } from './editions'
import { defineRegistration } from './registration'
import { seed } from './rows'

export const needs = ['customers', 'staff']

export default function registration(app: Application) {
  const icon = 'registration.svg'
  addMenu(
    app,
    '客户管理',
    { name: '客户报备', url: 'html/CC/CC_KHBB/khbblist', icon, roles: ['XSGW', 'XSJL', 'ZJL', 'KF'], rank: 20 },
    { name: '客户报备(QVR)', url: 'html/CC/CC_KHBBQVR/khbblist', icon, roles: ['ZJL'], folder: clientEditions },
    { name: '客户报备(PRUL)', url: 'html/CC/CC_KHBBPRUL/khbblist', icon, roles: ['ZJL'], folder: clientEditions },
  )
  app.setParameters({
    // The general manager administers registrations; others may change most of one for three days.
    OQ00000696: 'N',
    'OQ00000696@ZJL': 'Y',
    OQ00000687: '72',
    OQ00000638: 'Y',
    // Days after a contract before the expansion side can be taken over.
    OQ00000640: '7',
    // Logging in and out; auditing, undoing that, and rejecting.
    OQ00000708: 'YYNNN',
    'OQ00000708@ZJL': 'YYYYY',
  })
  seed(app)
  app.open('PDLX', 'PDLX_ID PDLX_MC PDLX_PDFS PDLX_FWLX PDLX_TYBZ')
  app.open('KHDJ', 'KHDJ_YXQ KHDJ_WBBZ')
  app.open('U_XQWH', 'U_XQWH_ZJFBZ')
  app.fixedConditions('XSYXX', {
    notBarredByExpander: {
      text: "CHARINDEX(XSYXX_XSYID, ISNULL((SELECT XSYXX_PTCJ FROM XSYXX WHERE XSYXX_XSYID = ?), '')) = 0",
      fits: ({ XSYXX_XSYID }, [expander]) => !text(app.name('XSYXX', 'XSYXX_XSYID', expander, 'XSYXX_PTCJ')).includes(XSYXX_XSYID),
    },
  })
  app.fixedConditions('KH', {
    inContractOf: {
      text: `EXISTS (SELECT 1 FROM VFHT LEFT JOIN VFHTFD ON VFHTFD_HTID = VFHT_ID
        WHERE VFHT_KHID = KH_KHID AND VFHT_KJDWID = KH_KJDWID AND ? IN (VFHT_KFRYID, VFHT_DDRYID, VFHTFD_XSYID))`,
      fits: ({ KH_KHID, KH_KJDWID }, [user]) =>
        app
          .table('VFHT')
          .filter(({ VFHT_KHID, VFHT_KJDWID }) => VFHT_KHID === KH_KHID && VFHT_KJDWID === KH_KJDWID)
          .some(
            ({ VFHT_ID, VFHT_KFRYID, VFHT_DDRYID }) =>
              [VFHT_KFRYID, VFHT_DDRYID].includes(user) ||
              app.table('VFHTFD').some(({ VFHTFD_HTID, VFHTFD_XSYID }) => VFHTFD_HTID === VFHT_ID && VFHTFD_XSYID === user),
          ),
    },
  })
  defineRegistration(app)
  defineEditions(app)
}
