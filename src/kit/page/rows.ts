import { shallowReactive } from 'vue'
import { ask, type AskOptions } from '@/logic/ask'
import type { Row } from '@/logic/values'

/** The rows of one question, asked at once, for `Screen`'s `loader`. They stay when a later load fails. */
export function useRows(operation: string, members: Row, options?: AskOptions) {
  const rows = shallowReactive({ reply: undefined as Row[] | undefined, loading: false, load, renew })
  let loads = 0
  async function load() {
    const own = ++loads
    rows.loading = true
    const reply = await ask(operation, members, options)
    if (own === loads) Object.assign(rows, { reply: reply ?? rows.reply, loading: false })
  }
  /** Loads anew after the page has changed the rows. Old ones are handed to nobody, so they go when no new ones have come. */
  async function renew() {
    const old = rows.reply
    await load()
    if (rows.reply === old) rows.reply = undefined
  }
  void load()
  return rows
}
