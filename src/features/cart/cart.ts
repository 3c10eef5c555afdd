/** The installer's open cart, as a page knows it. The server is told differences, so a line changes once at a time. */
import { computed, reactive } from 'vue'
import { prompt, toast } from '@/platform/dialogs'
import { askEither, endOfData, isYes, pack, refusal } from '@/logic/ask'
import { tableMembers } from '@/logic/choices'
import { forgetLostWrites } from '@/logic/lostWrites'
import { getCurUser } from '@/logic/records'
import { difference, numberOf, readNumber, sum, textOf, type Row } from '@/logic/values'
import { usePage } from '@/kit'

interface CartLine {
  WLID: string
  /** What the server has confirmed. */
  quantity: string
}

/** An empty cart is answered by a refusal. */
export const saysEmpty = (text: string) => [endOfData, '未查询到数据！'].includes(text)

/** A page that shows more of the cart than its quantities reads it in its own way. */
export function useCart(ownRead?: () => Promise<unknown>) {
  const { window } = usePage()
  /** Both by the lines' ids, since a material may have several lines. */
  const lines = reactive(new Map<string, CartLine>())
  const pending = reactive(new Map<string, string>())
  const state = reactive({ known: false })

  /** The box shows the wanted quantity until the server has answered. */
  async function once(ID: string, wanted: string, work: () => Promise<unknown>) {
    if (pending.has(ID)) return
    pending.set(ID, wanted)
    await work()
    pending.delete(ID)
  }
  /** A change whose answer was lost may have been made all the same, and the next difference would start from a wrong figure. */
  async function change(operation: string, members: Row) {
    const reply = await askEither(operation, members)
    if (isYes(reply)) return reply.slice(1)
    if (reply) toast(refusal(reply))
    else await (ownRead ?? read)()
  }
  const save = (ID: string, WLID: string, OPERATION: string, amount: number) =>
    change('CC_SFLI_SAVE', {
      ...pack({ ID, WLID, OPERATION, CHANGENUM: String(amount) }, 'bdo'),
      TYPE: OPERATION === 'ADD' ? 'ADD' : 'EDIT',
    })

  async function set(ID: string, wanted: number) {
    const line = lines.get(ID)
    const more = difference(wanted, line?.quantity)
    if (!line || (wanted && !more)) return
    await once(ID, wanted ? String(wanted) : line.quantity, async () => {
      if (!wanted) return (await change('CC_SFLI_DEL', { BDO: JSON.stringify([{ ID }]) })) && lines.delete(ID)
      if (await save(ID, line.WLID, more > 0 ? 'PLUS' : 'MINUS', Math.abs(more))) line.quantity = String(wanted)
    })
  }
  function fill(rows: Row[]) {
    lines.clear()
    for (const { FCGWC_WLID, FCGWC_ID, FCGWC_SL } of rows)
      lines.set(textOf(FCGWC_ID), { WLID: textOf(FCGWC_WLID), quantity: textOf(FCGWC_SL, '0') })
    state.known = true
    forgetLostWrites(window)
  }
  async function read() {
    const members = tableMembers('FCGWC', 'FCGWC_ID,FCGWC_WLID,FCGWC_SL', { FCGWC_THDID: '', FCGWC_CJRID: getCurUser().userid }, 'FCGWC_ID')
    const reply = await askEither('SYS_DOOPENDATA', members)
    if (!reply) return
    fill(isYes(reply) ? reply.slice(1) : [])
    if (!isYes(reply) && !saysEmpty(refusal(reply))) toast(refusal(reply))
  }
  const count = computed(() => sum([...lines.values()].map(({ quantity }) => quantity)))

  return reactive({
    count,
    caption: computed(() => (state.known ? `购物车(${count.value})` : '购物车')),
    /** The line of a row in the cart; in the catalogue the first one with the row's material. */
    lineOf({ FCGWC_ID, WL_WLID }: Row) {
      if (FCGWC_ID) return lines.has(textOf(FCGWC_ID)) ? textOf(FCGWC_ID) : undefined
      return [...lines.keys()].find((ID) => lines.get(ID)!.WLID === textOf(WL_WLID))
    },
    shown: (ID: string) => pending.get(ID) ?? lines.get(ID)?.quantity,
    fill,
    read,
    add: (WLID: string) =>
      once(`+${WLID}`, '1', async () => {
        const added = await save('', WLID, 'ADD', 1)
        if (added) lines.set(textOf(added[0]?.ID), { WLID, quantity: '1' })
      }),
    step: (ID: string, by: number) => set(ID, Math.max(0, sum([lines.get(ID)?.quantity, by]))),
    async type(ID: string) {
      const typed = await prompt('请输入数量：', { title: '数量', placeholder: '整数' })
      const entry = typed === undefined ? undefined : readNumber(typed)
      if (entry !== undefined && numberOf(entry) >= 0) await set(ID, numberOf(entry))
    },
  })
}
export type Cart = ReturnType<typeof useCart>
