/** Which widgets a dashboard shows: its fixed ones, then those of a menu folder, a few with each pull-up. */
import { reactive, ref, shallowRef, watch } from 'vue'
import { toast } from '@/platform/dialogs'
import { isYes, refusal } from '@/logic/ask'
import { getCurUser, store } from '@/logic/records'
import type { Reply } from '@/logic/request'
import { tavopub } from '@/logic/tavopub'
import { monthOf, rowsOf, textOf, type Row } from '@/logic/values'
import { usePage } from '@/kit'
import type { Widget, Widgets } from './widget'

interface Edition {
  widgets: Widgets
  /** The menu folder that names the user's widgets. */
  folder: number
  /** So many of them are built at a time. */
  iRefreshMaxCount: number
  /** What stands before them for everyone. */
  fixed?: [id: number, title: string][]
}
interface Placed {
  key: number
  title: string
  widget: Widget
}

/** The home tab asks for the menu at the same start; by now its reply is in the cache. */
const firstLoadDelay = 2000

export type Board = ReturnType<typeof useBoard>

export function useBoard({ widgets, folder, iRefreshMaxCount, fixed = [] }: Edition) {
  const page = usePage()
  const cacheKey = `tavomenu_${getCurUser().userid}`
  const menu = shallowRef<Row[]>()
  const top = shallowRef<Placed>()
  const built = shallowRef<Placed[]>([])
  const unbuilt = shallowRef<Placed[]>([])
  const hint = ref('')
  const loading = ref(false)
  const failed = ref(false)
  /** The month that the widgets tell of. */
  const month = ref(monthOf())
  let lastKey = 0
  let started = false

  function CreateReport(id: unknown, title: unknown): Placed[] {
    const widget = widgets[Number(id)]
    return widget ? [{ key: ++lastKey, title: textOf(title), widget }] : []
  }

  function CreateReportArea() {
    built.value = [...built.value, ...unbuilt.value.slice(0, iRefreshMaxCount)]
    unbuilt.value = unbuilt.value.slice(iRefreshMaxCount)
  }

  function build(reply: Reply) {
    // What the user has just asked for outlasts the first menu.
    if (menu.value) top.value = undefined
    const rows = reply.slice(1)
    menu.value = rows
    hint.value = ''
    built.value = rows.length ? fixed.flatMap(([id, title]) => CreateReport(id, title)) : []
    unbuilt.value = rows.filter((row) => Number(row.OMFATHERID) === folder).flatMap((row) => CreateReport(row.ORMDID, row.AMNAME))
    CreateReportArea()
  }

  async function RefreshUserMenu(fromServer = false) {
    started = true
    failed.value = false
    const cached = fromServer ? [] : rowsOf(store.getItem(cacheKey))
    if (cached.length) return build(cached)
    loading.value = true
    await tavopub.GetUserMenu(
      (reply) => {
        if (!isYes(reply)) return void (hint.value = refusal(reply))
        store.setItem(cacheKey, JSON.stringify(reply))
        build(reply)
        page.find('main-home')?.fire('refreshusermenu', {})
      },
      () => (failed.value = true),
      page.window,
    )
    loading.value = false
  }

  function pullupRefresh() {
    top.value = undefined
    if (unbuilt.value.length) CreateReportArea()
    else if (menu.value) toast('没有更多报表了')
  }

  /** Home asks for a widget just before it shows this tab, and what is hidden can't scroll. */
  const toTop = () => page.after(0, () => page.window.element?.querySelector('#mainlist')?.scrollTo({ top: 0 }))
  page.on('openmodule', (detail?: Row) => {
    toTop()
    top.value = CreateReport(detail?.MDID, detail?.MDNAME)[0]
  })
  page.on('refreshusermenu', () => {
    toTop()
    void RefreshUserMenu()
  })

  const start = () => started || RefreshUserMenu()
  page.after(firstLoadDelay, start)
  // Whoever looks at the tab already needn't wait.
  watch(page.window.shown, (shown) => shown && start(), { immediate: true })
  page.onShow(() => page.window.shown.value && (month.value = monthOf()))

  return reactive({ menu, top, built, unbuilt, hint, loading, failed, month, pullupRefresh, pulldownRefresh: () => RefreshUserMenu(true) })
}
