/** Reports: read-only lists whose rows lead down from level to level. A level is a frame and its list, and each is a record. */
import { defineComponent, h, shallowRef, type Component } from 'vue'
import { textOf, type Row } from '@/logic/values'
import type { Values } from '@/platform/windows'
import type { Fact } from '../document/Facts.vue'
import { useList } from '../list/list'
import type { ListOptions } from '../list/options'
import { usePage, type Page } from '../page/page'
import ReportFrame from './ReportFrame.vue'
import ReportList from './ReportList.vue'

export interface Frame {
  /** The header's title, or with `named` its end. */
  title: string
  /** The extras whose texts begin the title. */
  named?: string
  /**
   * The extras that go on to the lists, with "x" for their leading "s", or as "xOTHER=sONE" says.
   * The first is the level's key: without it nothing is handed on, and a `named` frame has only the title `keyless`.
   */
  hands?: string
  keyless?: string
  /** File names and captions of lists that stand side by side; otherwise the one list is the frame's name with "_sub". */
  tabs?: Record<string, string>
}

export interface Level extends Omit<ListOptions, 'rows' | 'received' | 'members'> {
  /** Sent before the query's values. */
  members?: Row
  /** The rows to show for those of a reply, such as the same with their shares. */
  rows?: (rows: Row[]) => Row[]
  /** A line above the list that tells the conditions in force. */
  line?: (asked: Row) => string
  /** Figures above the list, each made from all rows loaded. A refusal leaves them; "查询" hides them, since they would pass for its own. */
  totals?: [caption: string, value: (rows: Row[]) => unknown][]
  /** A row's headline and its facts. */
  heading: Fact[1]
  facts: (Fact | false)[]
  /** The rows that end in an arrow, when they aren't those that lead on. */
  arrow?: (row: Row) => boolean
  /** Where a tap leads, under the conditions in force: a page of the same folder, or any by its path. */
  next?: (row: Row, asked: Row) => [page: string, extras: Values] | false
}

export type Report = ReturnType<typeof useReport>

/** A level's list, for a `ReportList`. It comes whole unless it has a page `size`. */
export function useReport(level: Level) {
  const page = usePage()
  const shownOf = (reply: Row[]) => (level.rows ?? ((rows) => rows))(reply.slice(1))
  const counted = shallowRef<Row[]>()
  /** The query that they answer. */
  const answered = shallowRef<Row>()
  const list = useList({
    shape: 'con',
    whole: !level.size,
    silent: 'empty',
    ...level,
    rows: shownOf,
    received(reply) {
      counted.value = [...list.rows, ...shownOf(reply)]
      answered.value = list.asked
    },
  })

  const nextOf = (row: Row) => level.next?.(row, list.asked)
  return {
    level,
    list,
    totals: () => (level.totals ?? []).map(([caption, value]) => ({ caption, text: textOf(counted.value && value(counted.value)) })),
    outdated: () => answered.value !== list.asked,
    leads: (row: Row) => !!nextOf(row),
    open(row: Row) {
      const [name, extras] = nextOf(row) || []
      if (name) page.open(name.includes('/') ? name : page.beside(name), extras)
    },
  }
}

export const defineReportFrame = (frame: Frame): Component => defineComponent(() => () => h(ReportFrame, { frame }))

/** A page that is one level's list and no more. */
export const defineReport = (level: (page: Page) => Level): Component =>
  defineComponent(() => {
    const report = useReport(level(usePage()))
    return () => h(ReportList, { report })
  })
