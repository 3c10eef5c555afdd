import { shallowReactive } from 'vue'
import { askReply, con } from '@/logic/ask'
import type { Row } from '@/logic/values'
import { usePage } from '@/kit'

/**
 * For the editors of a task line, as `Screen`'s `loader`. An edit shows nothing, and so saves nothing, until the stored
 * rows have come: the save would replace them by none.
 */
export function useStoredLine(operation: string, take: (row: Row) => void) {
  const { extra } = usePage()
  const editing = extra('TYPE') === 'EDIT'
  const stored = shallowReactive({
    editing,
    reply: (editing ? undefined : [{ RESULT: 'Y' }, {}]) as Row[] | undefined,
    loading: false,
    async load() {
      stored.loading = true
      const reply = await askReply(operation, con({ RWDID: extra('RWDID'), KJDWID: extra('KJDWID'), RWDMXID: extra('RWDMXID') }))
      stored.loading = false
      if (!reply?.[1]) return
      take(reply[1])
      stored.reply = reply
    },
  })
  if (editing) void stored.load()
  return stored
}
