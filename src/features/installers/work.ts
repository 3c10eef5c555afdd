/** What the installer's views of all forms share. */
import { toast } from '@/platform/dialogs'
import { ask, pack } from '@/logic/ask'
import { tavowf } from '@/logic/tavowf'
import { textOf, type Row } from '@/logic/values'
import { useDocument, usePage, type DocumentView } from '@/kit'

/** A switch of the record, the process whose bar it shows, and whether that bar offers attachments. */
type Bar = [parameter: string, process: string, attachments: 'Y' | 'N']

/** The task that a list has opened; with `ofLine` one line of it. No list hears of what is done here. */
export function useWork(view: string, { bar, ofLine }: { bar?: Bar; ofLine?: boolean } = {}) {
  const { extra, window } = usePage()
  const [order, KJDWID] = [extra('sRWDID'), extra('sKJDWID')]
  return useDocument({
    view,
    shape: 'con',
    // The key's member leads the request, and in the head form that is the company.
    key: ofLine ? ['ID', 'sRWDID', 'U_GCRWD_ID'] : ['KJDWID', 'sKJDWID', 'U_GCRWD_KJDWID'],
    members: () => (ofLine ? { KJDWID, RWDMXID: extra('sRWDMXID') } : { RWDID: order }),
    loaded(row) {
      if (bar && row[bar[0]] === 'Y') tavowf.InitWorkFlow(bar[1], row.U_GCRWD_WFINST, bar[2], {}, window)
    },
  })
}

/** Accepts the task, or with "N" gives it back. */
export const acceptance =
  (order: DocumentView, operation: string, line: Row = {}) =>
  async (JDBZ: 'Y' | 'N') => {
    const { U_GCRWD_ID, U_GCRWD_KJDWID } = order.row
    if (!(await ask(operation, pack({ ID: textOf(U_GCRWD_ID), KJDWID: textOf(U_GCRWD_KJDWID), ...line, JDBZ }, 'bdo')))) return
    toast(JDBZ === 'Y' ? '接单成功！' : '取消接单成功！')
    await order.renew()
  }

export const isAccepted = ({ U_GCRWD_JDBZ }: Row) => U_GCRWD_JDBZ === 'Y'
export const acceptedText = (order: Row) => (isAccepted(order) ? '已接单' : '未接单')

/** Under `OQ00000348` photos wait for the acceptance. A colleague may have accepted the task since it was shown, so first read it anew. */
export const photoRefusal = (order: Row, accepted = isAccepted(order), text = '未接单，不允许上传照片！') =>
  order.OQ00000348 === 'Y' && !accepted && text

export const saleRefusal = ({ U_GCRWD_YWLX }: Row) => U_GCRWD_YWLX !== 'B' && '业务来源不是销售单据！'
