/**
 * Entries of "操作" that the views of customers share; each acts on the head that is on the screen:
 *
 *   const actions = customerActions(page, view)
 *   const menu = view.menu(() => [edit, actions.status(), actions.assign(() => ({ KH: view.reply })), actions.remove(), actions.attachments()])
 */
import { isOwnCustomer } from '@/logic/SO/SO_KHWH/customer'
import { withinQuota } from '@/logic/SO/SO_PUB/PPDL'
import type { Row } from '@/logic/values'
import { toast } from '@/platform/dialogs'
import type { DocumentView, MenuEntry, Page } from '@/kit'

export function customerActions(page: Page, view: DocumentView) {
  const customer = () => view.row
  const key = () => ({ KHID: customer().KH_KHID, KJDWID: customer().KH_KJDWID })

  return {
    status: (): MenuEntry => ({ caption: '客户状态', run: () => page.open('html/SO/SO_KHWH/KHWH_GD', key()) }),
    /** `offered` is what `OQ00000497` says; `extras` gives `ZWTX152`, and `KHDZ` or `DQMS`. */
    address: (offered: boolean, extras: () => Row): MenuEntry => ({
      caption: '调整地址',
      hidden: !offered,
      run: async () => (await view.fresh()) && page.open('html/SO/SO_KHWH/KHWH_TZDZ', { ...key(), ...extras() }),
    }),
    /** `extras` gives the addresses `DZXX`, and `YWLX` for another kind than "LS". The brand counts for the adviser, who may be another by now. */
    brand: (extras: () => Row): MenuEntry => ({
      caption: '品牌登陆',
      async run() {
        if (!(await view.fresh())) return
        const { KH_TXYID: TXYID, KH_TXY: TXY, KH_FL: KHFL, KH_MC: KHMC, KH_MOBILE: TELXM } = customer()
        const handed = { YWLX: 'LS', ...key(), TXYID, TXY, KHFL, KHMC, LXRXM: KHMC, TELXM, ...extras() }
        if (await withinQuota()) page.open('html/SO/SO_PUB/PPDL', handed)
      },
    }),
    /** `extras` gives `KH`, a reply whose element 1 is the head, and may give `KJDWID`; `anyone` lets users assign who are neither adviser nor creator. */
    assign: (extras: () => Row, anyone = false): MenuEntry => ({
      caption: '分配',
      async run() {
        if (!(await view.fresh())) return
        if (anyone || isOwnCustomer(customer())) page.open('html/SO/SO_PUB/FPlist', extras())
        else toast('创建人或销售顾问和当前系统账号不一致，不能分配！')
      },
    }),
    remove: (): MenuEntry => ({
      caption: '删除',
      hidden: customer().U_KH_GDZT !== '意向',
      run: () => view.remove('SO_KHWH_DEL', { record: key() }),
    }),
    attachments: (): MenuEntry => ({
      caption: '附件',
      run: () => page.open('html/pub/selfjview', { SJB: 'KH', UID: customer().KH_KHID, SCBZ: 'N' }),
    }),
  }
}
