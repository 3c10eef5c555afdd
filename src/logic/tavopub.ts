/** Login, updates, parameters, the openers of generic pickers, dates and the picture size rule. */
import { loadPicture } from '@/platform/camera'
import { osName } from '@/platform/device'
import { toast } from '@/platform/dialogs'
import { callingWindow, openWindow, type Values } from '@/platform/windows'
import { ask } from './ask'
import { fixedChoice, tableChoice, type Condition } from './choices'
import { clearCurUser, getCurApp, getCurUser, getCurUserReady, saveCurUser, TUser } from './records'
import { request, type Reply } from './request'
import { enter, leave } from './session'
import { base64encode } from './tavosys'
import { checkUpdate, downWgt, installWgt, upgradeWgt } from './update'
import { localDate, textOf, type Row } from './values'

const longSide = 1280

/** Passwords travel as user id, "@&" and the password as typed. */
export const passwordText = (userId: string, password: string) => base64encode(`${userId}@&${password}`)

async function userlogin(userId: string, password: string, automatic: boolean) {
  const before = getCurUser().userid
  const members = { USERID: userId, CLIENTID: textOf(getCurApp().clientid), PASSWORD: passwordText(userId, password), OSNAME: osName() }
  const [row] = (await ask('SYS_USERLOGIN', members, { text: '正在登录中...', prefix: '登录失败:' })) ?? []
  if (!row) return
  if (!row.USERTOKENID) return toast('登录失败:获取用户登录标识失败！')
  const user = Object.assign(new TUser(), { autologin: automatic, usertel: textOf(row.TEL) })
  const texts = Object.keys(user).filter((name) => !['autologin', 'gestures', 'usertel'].includes(name)) as Exclude<
    keyof TUser,
    'autologin'
  >[]
  for (const name of texts) user[name] = textOf(row[name.toUpperCase()])
  saveCurUser(user)
  enter(before === user.userid)
}

/** The request is signed before the record goes; its outcome changes nothing. */
function userlogout() {
  const { userid, usertokenid } = getCurUser()
  void request('SYS_USERLOGOUT', [{ USERID: userid, CLIENTID: textOf(getCurApp().clientid), TOKENID: usertokenid }])
  clearCurUser()
  leave()
}

function refreshUserHeadImg(path: string) {
  if (getCurUserReady()) saveCurUser({ ...getCurUser(), headimgurl: path })
}

/** Server parameters by their ids; "" stands for a parameter without a value, undefined for an unread reply. */
export async function parameters(ids: string): Promise<Row | undefined> {
  const { reply, failure } = await request('PUB_ROLECSBYID', [{ CSID: ids }])
  if (failure) toast(`获取参数异常:${failure.text}`)
  else if (reply?.[0]?.RESULT === 'Y') return reply[1] ?? {}
  else if (reply) toast(`获取参数失败:${textOf(reply[1]?.ERRINFO)}`)
  return undefined
}

async function getParamValue(ids: string, success?: (reply: Reply) => void, fail?: () => void) {
  const values = await parameters(ids)
  if (values) success?.([{ RESULT: 'Y' }, values])
  else fail?.()
}

/** The size that photos are compressed to. */
export function getCompressImageSize(width: number, height: number): [width: number, height: number] {
  if (!(width > 0) || !(height > 0)) return [0, 0]
  const [long, short] = [Math.max(width, height), Math.min(width, height)]
  const ratio = long / short
  if (long <= longSide || (ratio > 2 && short <= longSide)) return [width, height]
  const [newLong, newShort] = ratio <= 2 ? [longSide, Math.ceil(longSide / ratio)] : [Math.ceil(longSide * ratio), longSide]
  return height >= width ? [newShort, newLong] : [newLong, newShort]
}

function openPicker([path, extras]: [string, Values], event: string, type: string, id: string) {
  openWindow(path, { ...extras, sReEvent: event, sType: type }, { id, opener: callingWindow() })
}

export const tavopub = {
  init() {},
  userlogin,
  userlogout,
  refreshUserHeadImg,
  checkUpdate,
  upgradeWgt,
  downWgt,
  installWgt,
  getCompressImageSize,
  async loadImage(address: string, index: number, loaded: (picture: HTMLImageElement, index: number) => void) {
    loaded(await loadPicture(address), index)
  },
  selData: (
    path: string,
    event: string,
    type: string,
    title: string,
    table: string,
    fields: string,
    where: Condition | '',
    order: string,
  ) => openPicker([path, tableChoice(title, table, fields, where, order)[1]], event, type, 'selwebdata'),
  selCon: (path: string, event: string, type: string, title: string, codes: string, captions: string) =>
    openPicker([path, fixedChoice(title, codes, captions)[1]], event, type, 'selcondition'),
  /** Answers the reply whatever its result; nothing after a failure. */
  async GetUserMenu(success: (reply: Reply) => void, fail?: () => void) {
    const { reply } = await request('SYS_GETUSERMENU', [{ MACID: 'MA' }])
    if (reply) success(reply)
    else fail?.()
  },
  getWeek: (text?: string) => `星期${'日一二三四五六'[(text ? localDate(text) : new Date()).getDay()]}`,
  /** Month and day come without leading zeros; `daysFromToday` gives "yyyy-MM-dd". */
  addDate(date: Date, days: number) {
    const moved = new Date(date)
    moved.setDate(moved.getDate() + days)
    return `${moved.getFullYear()}-${moved.getMonth() + 1}-${moved.getDate()}`
  },
  getParamValue,
}
