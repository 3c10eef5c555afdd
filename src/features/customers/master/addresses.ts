/** The address rows of the customer editor, and their way through the address editor. */
import { reactive } from 'vue'
import { handedAddress, SetZYDZ } from '@/logic/SO/SO_KHWH/KHWH'
import { numberOf, rowsOf, type Row } from '@/logic/values'
import { confirm } from '@/platform/dialogs'
import { noteChange } from '@/platform/inputs'
import { usePage } from '@/kit'

/**
 * `highest` starts at 1 or at the largest `XH` present: rows 1 and 3 make the next one "4", an
 * empty list "2". `add` raises it before the editor opens, so a cancelled address leaves a gap but
 * no number is handed out twice.
 */
export function useAddresses(first: Row[], ZWTX152: string) {
  const page = usePage()
  const rows = reactive(first)
  let highest = Math.max(1, ...first.map(({ XH }) => numberOf(XH)))
  const open = (KHDZ: string) => page.open('html/SO/SO_KHWH/KHDZ_AUTO', { KHDZ, ZWTX152 })

  page.on('EDITKHDZ', (detail) => {
    for (const address of rowsOf(detail?.EDITKHDZ)) {
      const known = rows.find(({ XH }) => XH === address.XH)
      if (known) Object.assign(known, address)
      else rows.push(address)
      // The row is taken from `rows`, not from `address`, so that changes go through the reactive
      // proxy.
      SetZYDZ(rows, known ?? rows.at(-1)!)
      noteChange(page.window)
    }
  })

  return {
    rows,
    add: () => open(JSON.stringify([{ XH: String(++highest), ZY: 'N' }])),
    edit: (address: Row) => open(handedAddress(address)),
    // Declining leaves every row as it was.
    async makeMain(address: Row) {
      if (!(await confirm('确认设置为主要地址？', { title: 'Hello TAVO', ok: '确认' }))) return
      address.ZYDZ = 'Y'
      SetZYDZ(rows, address)
      noteChange(page.window)
    },
  }
}
