/** The installer's open cart, as a page knows it. The server is told differences, so a line changes once at a time. */
import { computed, reactive } from 'vue'
import { prompt, toast } from '@/platform/dialogs'
import { ask, askEither, isYes, pack, refusal } from '@/logic/ask'
import { tableMembers } from '@/logic/choices'
import { getCurUser } from '@/logic/records'
import { difference, numberOf, readNumber, sum, textOf, type Row } from '@/logic/values'

interface CartLine {
  ID: string
  /** What the server has confirmed. */
  quantity: string
}

export function useCart() {
  /** Both by material. */
  const lines = reactive(new Map<string, CartLine>())
  const pending = reactive(new Map<string, string>())
  const state = reactive({ known: false })

  /** The box shows the wanted quantity until the server has answered. */
  async function once(WLID: string, wanted: string, work: () => Promise<unknown>) {
    if (pending.has(WLID)) return
    pending.set(WLID, wanted)
    await work()
    pending.delete(WLID)
  }
  /** A change whose answer was lost may have been made all the same, and the next difference would start from a wrong figure. */
  async function change(operation: string, members: Row) {
    const reply = await askEither(operation, members)
    if (isYes(reply)) return reply.slice(1)
    if (reply) toast(refusal(reply))
    else await read()
  }
  const save = (ID: string, WLID: string, OPERATION: string, amount: number) =>
    change('CC_SFLI_SAVE', {
      ...pack({ ID, WLID, OPERATION, CHANGENUM: String(amount) }, 'bdo'),
      TYPE: OPERATION === 'ADD' ? 'ADD' : 'EDIT',
    })

  async function set(WLID: string, wanted: number) {
    const line = lines.get(WLID)
    const more = difference(wanted, line?.quantity)
    if (!line || (wanted && !more)) return
    await once(WLID, wanted ? String(wanted) : line.quantity, async () => {
      if (!wanted) return (await change('CC_SFLI_DEL', { BDO: JSON.stringify([{ ID: line.ID }]) })) && lines.delete(WLID)
      if (await save(line.ID, WLID, more > 0 ? 'PLUS' : 'MINUS', Math.abs(more))) line.quantity = String(wanted)
    })
  }
  function fill(rows: Row[] = []) {
    lines.clear()
    for (const { FCGWC_WLID, FCGWC_ID, FCGWC_SL } of rows) lines.set(FCGWC_WLID, { ID: textOf(FCGWC_ID), quantity: textOf(FCGWC_SL, '0') })
    state.known = true
  }
  /** An empty cart is answered by a refusal. */
  async function read() {
    const members = tableMembers('FCGWC', 'FCGWC_ID,FCGWC_WLID,FCGWC_SL', { FCGWC_THDID: '', FCGWC_CJRID: getCurUser().userid }, 'FCGWC_ID')
    const rows = await ask('SYS_DOOPENDATA', members, { refused: () => fill() })
    if (rows) fill(rows)
  }
  const count = computed(() => sum([...lines.values()].map(({ quantity }) => quantity)))

  return reactive({
    count,
    caption: computed(() => (state.known ? `购物车(${count.value})` : '购物车')),
    has: (WLID: string) => lines.has(WLID),
    shown: (WLID: string) => pending.get(WLID) ?? lines.get(WLID)?.quantity,
    fill,
    read,
    add: (WLID: string) =>
      once(WLID, '1', async () => {
        const added = await save('', WLID, 'ADD', 1)
        if (added) lines.set(WLID, { ID: textOf(added[0]?.ID), quantity: '1' })
      }),
    step: (WLID: string, by: number) => set(WLID, Math.max(0, sum([lines.get(WLID)?.quantity, by]))),
    async type(WLID: string) {
      const typed = await prompt('请输入数量：', { title: '数量', placeholder: '整数' })
      const entry = typed === undefined ? undefined : readNumber(typed)
      if (entry !== undefined && numberOf(entry) >= 0) await set(WLID, numberOf(entry))
    },
  })
}
export type Cart = ReturnType<typeof useCart>
