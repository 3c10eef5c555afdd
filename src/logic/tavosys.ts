/** The core object: requests, records, and small things that every page needs. */
import { md5 } from 'js-md5'
import { copyText } from '@/platform/device'
import { toast, wait } from '@/platform/dialogs'
import { numbersAreValid, reveal } from '@/platform/inputs'
import { pageStore } from '@/platform/storage'
import { callingWindow, findWindow, openWindow, stack, topWindow, whileOpen, type Values } from '@/platform/windows'
import { clearCurApp, clearCurUser, getCurApp, getCurUser, getCurUserReady, getServerFTPURL, getServerRootURL, store } from './records'
import { exchange, request, upload, waitingBox, type Failure, type Outcome, type Reply, type UploadFile } from './request'
import { dateText, fixed, isNotEmptyOrUndefined, numberOf, readNumber, textOf, timeText, today } from './values'

type Success = (reply: Reply) => void
type Fail = (handle: unknown, kind: string, text: string) => void

let closePageBox = () => {}

/** Runs the callback that fits, if its page is still open; a throwing page never leaves its waiting box behind. */
async function settle(running: Promise<Outcome>, done: () => void, success?: Success, fail?: (failure: Failure) => void) {
  const tell = whileOpen(({ reply, failure }: Outcome) => (reply ? success?.(reply) : failure && fail?.(failure)))
  try {
    tell(await running)
  } finally {
    done()
  }
}

const scopes: Record<string, string> = { W: '待我处理', H: '我已处理', A: '所有事务' }
const carScopes: Record<string, string> = { W: '待我审批', H: '我已审批', A: '所有审批' }

/** The transaction scopes that the user's list filters offer, as pairs of code and caption. */
export function taskScopes(codes = getCurUser().wfswlx): [string, string][] {
  const captions = getCurUser().systype === 'CARSYS' ? carScopes : scopes
  return codes.split(',').flatMap((code) => (captions[code] ? [[code, captions[code]] as [string, string]] : []))
}

/** The scopes whose letters the parameter `XTF008` holds, or else the user's, in a fixed order. */
export const allowedScopes = (letters: unknown) =>
  taskScopes('A,W,H').filter(([code]) => textOf(letters, getCurUser().wfswlx).includes(code))

export const base64encode = (text: string) => btoa(String.fromCharCode(...new TextEncoder().encode(text)))

/** The platform's core object, with all its members. Pages of this client use only a few, and otherwise `ask`. */
export const tavosys = {
  /** Pages of this client need no start of their own; the core is there from the beginning. */
  init() {},

  async post(operation: string, params: unknown[], success?: Success, fail?: Fail, box?: unknown, text?: string, timeout = 15000) {
    const done = waitingBox(box, text)
    await settle(request(operation, params, timeout), done, success, (failure) => fail?.(failure, failure.kind, failure.text))
  },
  /** A plain form post without envelope, network test or login handling. */
  async postex(address: string, data: Record<string, string>, success?: Success, fail?: Fail, box?: unknown) {
    const done = waitingBox(box)
    await settle(exchange(address, new URLSearchParams(data), 20000), done, success, (failure) =>
      fail?.(failure, failure.kind, failure.text),
    )
  },
  /** Ends the page's own waiting box too. The time-out is in seconds. */
  async uploadfile(
    operation: string,
    params: unknown[],
    files: UploadFile[],
    success?: Success,
    fail?: (task: unknown, status: number) => void,
    box?: unknown,
    text?: string,
    timeout = 120,
    uuid = true,
  ) {
    const closeOwn = waitingBox(box, text)
    const done = () => [closeOwn, tavosys.closeWaiting].forEach((close) => close())
    await settle(upload(operation, params, files, { timeout: timeout * 1000, uuid }), done, success, (failure) =>
      fail?.(failure, failure.status),
    )
  },
  /** Attachments of any table; the first parameters name the table, its attachment field and the record. */
  async uploadstandardfile(
    params: Values[],
    files: UploadFile[],
    success?: Success,
    fail?: (task: unknown, status: number) => void,
    box?: unknown,
    text?: string,
    timeout?: number,
  ) {
    const needed = ['FJTABLENAME', 'FJIDFIELDNAME', 'FJTABLEKEYCONDITION']
    if (!needed.every((name) => isNotEmptyOrUndefined(params[0]?.[name]))) return toast('缺少必要的参数，请联系管理员！')
    await tavosys.uploadfile('ADDSTANDARDFILE', params, files, success, fail, box, text, timeout, false)
  },

  getCurUser,
  getCurUserReady,
  initCurUser: getCurUser,
  clearCurUser,
  initCurApp: getCurApp,
  getCurApp,
  clearCurApp,
  localStoragePlus: () => store,
  localStorage: () => pageStore,
  getServerFTPURL,
  getServerRootURL,

  toast,
  showWaiting(text?: string) {
    closePageBox()
    closePageBox = wait(text)
  },
  closeWaiting() {
    closePageBox()
    closePageBox = () => {}
  },
  copyToClip: copyText,

  isNotEmptyOrUndefined,
  /** A number, or with decimals given (0 counts as not given) a text with exactly that many. */
  parseFloat: (value: unknown, places?: number | string) =>
    isNotEmptyOrUndefined(places) ? fixed(value, Number(places)) : numberOf(value),
  getDate: today,
  getDateTime: (now = new Date()) => `${dateText(now)} ${timeText(now)}`,
  md5: (text: string) => md5(text),
  base64encode,
  GetURLParam: (address: string): Record<string, string> => Object.fromEntries(new URLSearchParams(address.split('?').slice(1).join('?'))),

  /** Looks within the calling page only: many pages share one document. */
  getElemById: (id: string): HTMLElement | null => callingWindow()?.element?.querySelector<HTMLElement>(`#${CSS.escape(id)}`) ?? null,
  removeElement(element?: Element | null) {
    element?.remove()
    return element
  },
  removeChildElement: (element?: Element | null) => element?.replaceChildren(),
  /** Scrolls a list to its top; the false it gives stops the pull-up that the scroll would start. */
  RefreshToPageHeader(id: string) {
    tavosys.getElemById(id)?.scrollTo?.({ top: 0 })
    return false
  },
  /** The required-field check of the calling page: the first empty field that names itself stops it. */
  DataVaild() {
    const page = callingWindow()
    if (!numbersAreValid(page)) return false
    for (const field of page?.element?.querySelectorAll<HTMLInputElement>('[requiredname]') ?? []) {
      const name = field.getAttribute('requiredname')
      const isNumber = field.type === 'number' || 'number' in field.dataset
      if (name && (!isNotEmptyOrUndefined(field.value) || (isNumber && readNumber(field.value) === '0'))) {
        toast(`${name} 不允许为空！`)
        void reveal(field)
        return false
      }
    }
    return true
  },
  InitSWLX(select?: HTMLSelectElement | null) {
    if (select) taskScopes().forEach(([code, caption]) => select.add(new Option(caption, code)))
  },

  openWindow: ({ url, id, extras }: { url: string; id?: string; extras?: Values }) =>
    openWindow(url, extras, { id, opener: callingWindow() }),
  openmainwindow(path: string, _newWindow = false, extras: Values = {}) {
    if (topWindow.value?.id !== path) openWindow(path, extras, { id: path })
  },
  sendNotice(target: string | string[], event: string, detail?: unknown) {
    for (const id of [target].flat()) (id === 'root' ? stack[0] : findWindow(id))?.fire(event, detail)
  },
}
