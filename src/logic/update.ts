/** The application's own updates: asked for at the server, downloaded and installed. One question or upgrade at a time. */
import { application, openOutside, osName, restart } from '@/platform/device'
import { alert, confirm } from '@/platform/dialogs'
import { download, packageInstaller } from '@/platform/packages'
import { ask } from './ask'
import { tavosys } from './tavosys'
import type { Row } from './values'

type Kind = 'wgt' | 'apk'
const framed = (text: string) => `　　 ${text}　　`
const pause = (milliseconds: number) => new Promise((resolve) => setTimeout(resolve, milliseconds))

let busy = false

const opensOutside = (system: string, kind: Kind) => kind === 'apk' && system === 'IOS'
const noInstaller = () => alert('检测到有新版本，当前环境不支持安装更新包，请联系管理员！')

/** With `show` the user sees that something is asked, and also hears when there is no update. */
export async function checkUpdate(show: boolean, text?: string) {
  const asked = { OSNAME: osName(), CURVERSION: application.version }
  const rows = await ask('SYS_APPUPDATE', asked, { box: show, text, prefix: '检测更新失败:' })
  if (!rows || busy) return
  busy = true
  await offer(rows[0] ?? {}, show).finally(() => (busy = false))
}

async function offer({ UPGRADE, QZSJ, SJFS, URL, APKURL }: Row, show: boolean) {
  if (UPGRADE !== 'Y') return show ? alert('已经是最新版本！') : undefined
  if (!packageInstaller.install && !opensOutside(osName(), SJFS)) {
    // Whoever hasn't asked can do nothing about it.
    return show ? noInstaller() : undefined
  }
  if (QZSJ === 'Y') {
    void alert('检测到有新版本需要更新！')
    await pause(5000)
  } else if (!(await confirm('检测到有新版本!', { ok: '立即更新' }))) return
  await upgradeWgt(osName(), SJFS, URL, APKURL)
}

export async function upgradeWgt(system: string, kind: Kind, address: string, completeAddress: string) {
  if (opensOutside(system, kind)) openOutside(address)
  else await downWgt(true, system, kind, address, completeAddress)
}

export async function downWgt(_show: boolean, system: string, kind: Kind, address: string, completeAddress: string) {
  tavosys.showWaiting(framed('开始下载...'))
  const file = await download(address, '_doc/update/', (share) => tavosys.showWaiting(`${framed(`已下载${Math.floor(share * 100)}%`)} `))
  tavosys.closeWaiting()
  if (!file) return alert('下载更新资源失败！')
  await pause(2000)
  await installWgt(system, kind, completeAddress, file)
}

export async function installWgt(system: string, kind: Kind, completeAddress: string, file: string) {
  if (!packageInstaller.install) return noInstaller()
  tavosys.showWaiting(framed('正在安装更新...'))
  const error = await packageInstaller.install(file)
  tavosys.closeWaiting()
  if (!error) {
    await alert('恭喜您,更新完成！')
    restart()
  } else if (kind === 'wgt') {
    await alert('更新失败，将下载安装包重新安装！')
    await upgradeWgt(system, 'apk', completeAddress, completeAddress)
  } else await alert(`更新失败，请联系管理员：${error.code}-${error.message}`)
}
