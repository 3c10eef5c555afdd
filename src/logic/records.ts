/** Who is logged in and where the server is, kept on the device between starts. */
import { appStore, pageStore } from '@/platform/storage'
import { push } from '@/platform/push'
import { restart } from '@/platform/device'
import { toast } from '@/platform/dialogs'
import { isNotEmptyOrUndefined, rowsOf, textOf } from './values'

/** The application's store first; what earlier versions wrote is read until the key is written anew. */
export class TTAVOlocalStoragePlus {
  getItem(key: string): string | undefined {
    return appStore.getItem(String(key)) || pageStore.getItem(String(key)) || undefined
  }
  setItem(key: string, value: string) {
    const stored = appStore.setItem(String(key), value)
    if (stored) pageStore.removeItem(String(key))
    return stored
  }
  removeItem(key: string) {
    pageStore.removeItem(String(key))
    appStore.removeItem(String(key))
  }
}
export const store = new TTAVOlocalStoragePlus()

/** Tells the user when something could not be stored. Caches and marks don't ask: the client works without them. */
export function wasStored(stored: boolean, prefix = '') {
  if (!stored) toast(`${prefix}无法保存到本机，请清理存储空间或允许浏览器保存数据后重试！`)
  return stored
}

/** The logged-in user, as the login reply gives it. */
export class TUser {
  userid = ''
  username = ''
  usertokenid = ''
  autologin = false
  gestures = ''
  roleid = ''
  rolename = ''
  bmid = ''
  bmmc = ''
  kjdwid = ''
  kjdwmc = ''
  mackey = ''
  usertel = ''
  tabbaricon = ''
  tabbartext = ''
  tabbarurl = ''
  headimgurl = ''
  wfswlx = ''
  checkupdate = ''
  xtf005 = ''
  systype = ''
  userpostime = ''
}

export interface CurrentApp {
  apiip: string
  apiurl: string
  clientid: string
}

export const getCurUserReady = () => store.getItem('tavocuruser') !== undefined
export const getCurUser = (): TUser => Object.assign(new TUser(), rowsOf(store.getItem('tavocuruser'))[0])
export const saveCurUser = (user: TUser) => store.setItem('tavocuruser', JSON.stringify([user]))
export const clearCurUser = () => store.removeItem('tavocuruser')
/** Phones are shared, so the switch counts only for whoever set it. */
export const reportsPosition = () =>
  store.getItem('tavouserposition') === 'true' && [undefined, getCurUser().userid].includes(store.getItem('tavouserpositionof'))

/** "host" means http on port 7500; a typed port or https scheme is used as it is. */
export function apiUrl(address: string) {
  const [, scheme = 'http://', host] = /^(https:\/\/)?(.*?)\/*$/i.exec(address.trim())!
  return scheme + host + (host.includes(':') ? '' : ':7500')
}

/** The address to type for the server that a page came from. Its usual port must be said, since ours is another. */
export function typedAddress({ protocol, hostname, port }: Pick<Location, 'protocol' | 'hostname' | 'port'>) {
  return protocol === 'https:' ? `https://${hostname}:${port || 443}` : `${hostname}:${port || 80}`
}

/** A device without a push id restarts once to get one; then it goes on without. */
function pushClientId() {
  const known = store.getItem('tavoclientid') ?? push.clientId()
  if (known) store.setItem('tavoclientid', known)
  else if (!store.getItem('tavorestarted') && store.setItem('tavorestarted', '1')) restart()
  return known
}

/** The current-app record, built when needed; its address is empty until the user has given one. */
export function getCurApp(): CurrentApp {
  const [stored] = rowsOf(store.getItem('tavocurapp'))
  if (stored && isNotEmptyOrUndefined(stored.clientid)) return stored as CurrentApp
  const apiip = store.getItem('tavoapiip')
  if (!apiip) return { apiip: '', apiurl: '', clientid: '' }
  const app = { apiip, apiurl: apiUrl(apiip), clientid: pushClientId() }
  store.setItem('tavocurapp', JSON.stringify([app]))
  return app
}
export const clearCurApp = () => store.removeItem('tavocurapp')

/** A plain name may hold a "%" too. */
function isEncoded(path: string) {
  try {
    return decodeURIComponent(path) !== path
  } catch {
    return false
  }
}

export const getServerFTPURL = () => `${getCurApp().apiurl}/TAVOWebServer/WXFTP/`
/** The address of a stored file. Its path may hold either slash and signs that would end an address, and may be encoded already. */
export const storedAddress = (path: unknown) =>
  getServerFTPURL() +
  textOf(path)
    .replace(isEncoded(textOf(path)) ? /[?#]/g : /[%?#]/g, encodeURIComponent)
    .replaceAll('\\', '/')
/** The version keeps a changed head picture from being taken from a cache. */
export const headAddress = (path: string, version = Date.now()) => path && `${storedAddress(path)}?version=${version}`
export const getServerRootURL = () => `${getCurApp().apiurl}/`
