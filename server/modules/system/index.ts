/** Login, parameters, menu, look-ups, devices and updates. */
import { refuse, type Application, type Row } from '../../app'
import { addMenu, menuOf } from '../../menu'
import { companyName, ownDepartment } from '../../names'
import { checkPassword, setPassword } from '../../passwords'
import { keepOfficePicture } from '../../photos'
import { anyModule, mustHaveModule } from '../../rights'
import { yesNo } from '../../values'

/**
 * Ties users to devices in two ways: through the sessions in `app.sessions`, and through `BOUND`
 * on the user's row, which limits logins to one device. A session ends by logout, by a later login
 * on the same device or by a password change elsewhere. `owner` stands before each change of
 * binding or password and refuses before anything is written. The other members answer for the
 * user of the current session.
 */
export const needs = ['organisation']

export default function system(app: Application) {
  app.setParameters({ OQ00000760: '', OQ00000865: 'Y', CARSYS: 'N' })
  addMenu(app, '办公协同', { name: '通讯录', url: 'html/txl/txllist', icon: 'contacts.svg', rank: 70 })
  // These show the dashboard's tab, with the widget of their id on top.
  addMenu(app, '经营报表', { name: '本月指标', id: 411000010, url: 'html/crm/crm?href=btnCRM', icon: 'target.svg' })
  addMenu(app, '汽车业务', { name: '销售走势', id: 10000000003, url: 'html/car/crm/car_crm?href=btnCRM', icon: 'trend.svg' })

  const loginRow = (user: Row, session: { token: string; key: string }) => ({
    USERID: user.USRID,
    USERNAME: user.USRNAME,
    USERTOKENID: session.token,
    ROLEID: user.ROLEID,
    ROLENAME: user.ROLENAME,
    ...ownDepartment(app, user),
    KJDWID: user.KJDW,
    KJDWMC: companyName(app, user.KJDW),
    MACKEY: session.key,
    TEL: user.USRMOBIL,
    TABBARICON: '',
    TABBARTEXT: '',
    TABBARURL: '',
    HEADIMGURL: user.HEADIMGURL ?? '',
    WFSWLX: user.WFSWLX,
    CHECKUPDATE: 'Y',
    XTF005: 'BM',
    SYSTYPE: user.SYSTYPE ?? '',
    USERPOSTIME: '10',
  })

  /** Binding and password changes concern only the user who asks, and need the password. */
  const owner = (members: Row, user: Row, password: unknown) => {
    if (members.USERID !== user.USRID) refuse('只能操作当前用户！')
    if (!checkPassword(app, user, password)) refuse('密码错误！')
    return user
  }

  app.define({
    SYS_USERLOGIN({ USERID, CLIENTID, PASSWORD }) {
      const user = app.find('USERS', 'USRID', USERID)
      // An unknown account and a wrong password get the same words. That an account is disabled or
      // bound is told only after the password has matched.
      if (!user || !checkPassword(app, user, PASSWORD)) refuse('帐号或密码错误！')
      if (user.USRTYBZ === 'Y') refuse('当前用户已停用！')
      if (user.BOUND && user.BOUND !== CLIENTID) refuse('当前用户已绑定其他设备，不允许在此设备登录！')
      // A device belongs to whoever logged in last; messages for the others no longer go there.
      for (const [token, { clientId }] of app.sessions) if (clientId && clientId === CLIENTID) app.sessions.delete(token)
      // The new session must come after the loop, which would otherwise end it as one of this
      // device. Sessions without a client id are skipped there, so they don't end each other.
      return loginRow(user, app.login(user.USRID, String(CLIENTID ?? '')))
    },
    SYS_USERLOGOUT({ TOKENID }, { user }) {
      // A token that is unknown or belongs to another user is ignored without an error.
      if (app.sessions.get(TOKENID)?.userId === user.USRID) app.sessions.delete(TOKENID)
    },
    // Answers with an object keyed by parameter: "CARSYS;;OQ00000865;" gives two entries, as empty
    // pieces are dropped.
    PUB_ROLECSBYID: ({ CSID }, { user }) =>
      Object.fromEntries(
        String(CSID)
          .split(';')
          .filter(Boolean)
          .map((id) => [id, app.parameter(id, user)]),
      ),
    SYS_GETUSERMENU: (_, { user }) => menuOf(app, user),
    SYS_DOOPENDATA(members, caller) {
      mustHaveModule(app, caller.user, anyModule)
      return app.lookup(members, caller)
    },

    // Without the first test, an unbound user who sends no `CLIENTID` would count as bound, since
    // undefined equals undefined.
    SYS_GETBINDDEVICE: ({ CLIENTID }, { user }) => ({ BIND: yesNo(user.BOUND && user.BOUND === CLIENTID) }),
    SYS_BINDDEVICE: (members, { user }) => void (owner(members, user, members.PASSWORD).BOUND = members.CLIENTID),
    SYS_UNBINDDEVICE: (members, { user }) => void (owner(members, user, members.PASSWORD).BOUND = undefined),
    /** Logins on other devices end: they may be those of someone who knew the old password. */
    SYS_CHANGEUSERPWD(members, { user, clientId }) {
      setPassword(owner(members, user, members.OLDPASSWORD), members.NEWPASSWORD)
      // The session that asked stays, because its client id is the caller's.
      for (const [token, session] of app.sessions)
        if (session.userId === user.USRID && session.clientId !== clientId) app.sessions.delete(token)
    },
    ADDUSERHEAD(_, { user, files: [picture] }) {
      if (!picture) refuse('没有收到图像！')
      user.HEADIMGURL = keepOfficePicture(app, 'head', picture.name, picture)
      return { HEADIMGURL: user.HEADIMGURL }
    },

    // The first row of `UPDATE` overrides these defaults; with an empty table the spread adds
    // nothing and the answer is that there is no update.
    SYS_APPUPDATE: () => ({ UPGRADE: 'N', QZSJ: 'N', SJFS: 'wgt', URL: '', APKURL: '', ...app.table('UPDATE')[0] }),
  })
}
