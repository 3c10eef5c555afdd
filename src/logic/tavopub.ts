/** Login, updates, parameters, the openers of generic pickers, dates and the picture size rule. */
import { shallowReactive } from 'vue'
import { loadPicture } from '@/platform/camera'
import { osName } from '@/platform/device'
import { selDataTime, toast } from '@/platform/dialogs'
import { callingWindow, openWindow, whileOpen } from '@/platform/windows'
import { ask, isYes, refusal } from './ask'
import { fixedChoice, tableChoice, type PickerCall } from './choices'
import type { Condition } from './conditions'
import { clearCurUser, getCurApp, getCurUser, getCurUserReady, saveCurUser, store, TUser, wasStored } from './records'
import { relyOn } from './needs'
import { envelope, exchange, oqapiurl, request, type Failure, type Reply } from './request'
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
  const rows = await ask('SYS_USERLOGIN', members, { text: '正在登录中...', prefix: '登录失败:' })
  if (!rows) return
  const [row = {}] = rows
  if (!row.USERTOKENID) return toast('登录失败:获取用户登录标识失败！')
  const texts = Object.fromEntries(Object.keys(new TUser()).map((name) => [name, textOf(row[name.toUpperCase()])]))
  const user = Object.assign(new TUser(), texts, { autologin: automatic, gestures: '', usertel: textOf(row.TEL) })
  if (wasStored(saveCurUser(user), '登录失败:')) enter(before === texts.userid)
}

/** The request is signed before the record goes; its outcome changes nothing, so nobody hears of it. */
function userlogout(server = getCurApp().apiurl) {
  const { userid, usertokenid } = getCurUser()
  const members = { USERID: userid, CLIENTID: textOf(getCurApp().clientid), TOKENID: usertokenid }
  if (userid) void exchange(server + oqapiurl, new URLSearchParams(envelope('SYS_USERLOGOUT', [members])), 15000)
  clearCurUser()
  store.removeItem(`tavomenu_${userid}`)
  leave()
}

function refreshUserHeadImg(path: string) {
  if (getCurUserReady()) saveCurUser({ ...getCurUser(), headimgurl: path })
}

/** Server parameters by ids joined by ";". A refusal only tells the user: the page's own defaults stay in force. */
async function getParamValue(ids: string, success?: (reply: Reply) => void, fail?: (failure: Failure) => void, refused?: () => void) {
  const { reply, failure } = await request('PUB_ROLECSBYID', [{ CSID: ids }])
  if (failure) {
    toast(`获取参数异常:${failure.text}`)
    fail?.(failure)
  } else if (isYes(reply)) success?.(reply)
  else if (reply) {
    toast(`获取参数失败:${refusal(reply)}`)
    refused?.()
  }
}

/** Server parameters as texts by id, "" for one without a value; undefined when they could not be read. */
export async function parameters(ids: string, refused?: () => void): Promise<Row | undefined> {
  let values: Row | undefined
  const take = ([, row = {}]: Reply) => (values = Object.fromEntries(Object.entries(row).map(([id, value]) => [id, textOf(value)])))
  await getParamValue(ids, take, undefined, refused)
  return values
}

/** Parameters that a page relies on, as a row that is empty until they have come; `came` sets what follows from them. */
export function useParameters(ids: string, came?: (settings: Row) => unknown) {
  const settings = shallowReactive<Row>({})
  let refusals = 0
  void relyOn(async () => {
    const values = await parameters(ids, () => refusals++)
    // What the server refuses twice it won't tell, and the page's own defaults hold.
    if (!values) return refusals > 1
    Object.assign(settings, values)
    came?.(settings)
    return true
  })
  return settings
}

/** The size that photos are compressed to. */
export function getCompressImageSize(width: number, height: number): [width: number, height: number] {
  if (!(width > 0) || !(height > 0)) return [0, 0]
  const [long, short] = [Math.max(width, height), Math.min(width, height)]
  const slim = long > 2 * short
  if (long <= longSide || (slim && short <= longSide)) return [width, height]
  const [newLong, newShort] = slim ? [Math.ceil((longSide * long) / short), longSide] : [longSide, Math.ceil((longSide * short) / long)]
  return height >= width ? [newShort, newLong] : [newLong, newShort]
}

function openPicker([path, extras]: PickerCall, event: string, type: string, id: string) {
  openWindow(path, { ...extras, sReEvent: event, sType: type }, { id, opener: callingWindow() })
}

/** Opens a picker of a table's rows, in a window of this id whichever page it is. */
const tablePicker =
  (id: string) =>
  (path: string, event: string, type: string, title: string, table: string, fields: string, where: Condition, order: string) =>
    openPicker([path, tableChoice(title, table, fields, where, order)[1]], event, type, id)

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
    whileOpen(loaded)(await loadPicture(address), index)
  },
  selData: tablePicker('selwebdata'),
  selCon: (path: string, event: string, type: string, title: string, codes: string, captions: string) =>
    openPicker([path, fixedChoice(title, codes, captions)[1]], event, type, 'selcondition'),
  selMuiData: tablePicker('selwebdatamui'),
  /** Answers the reply whatever its result; nothing after a failure, nor once the page has closed. */
  async GetUserMenu(success: (reply: Reply) => void, fail?: () => void, host = callingWindow()) {
    const { reply } = await request('SYS_GETUSERMENU', [{ MACID: 'MA' }])
    if (host?.closed) return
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
  getParamValue: (ids: string, success?: (reply: Reply) => void, fail?: (failure: Failure) => void) =>
    getParamValue(ids, whileOpen(success), whileOpen(fail)),
  selDataTime,
}
