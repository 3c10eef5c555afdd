/**
 * A document's view: it loads by key or by workflow instance, keeps the last
 * successful reply, shows the workflow bar, asks for rights, and tells the page
 * that opened it what became of the document.
 */
import { computed, reactive, ref, shallowRef } from 'vue'
import { confirm, toast } from '@/platform/dialogs'
import { ask, askReply, pack, refusal, type Shape } from '@/logic/ask'
import type { Reply } from '@/logic/request'
import { parameters } from '@/logic/tavopub'
import { tavowf } from '@/logic/tavowf'
import { rowsOf, textOf, type Row } from '@/logic/values'
import { usePage } from '../page/page'
import type { MenuEntry } from '../page/Screen.vue'

export interface DocumentOptions {
  /** The operation that reads the document. */
  view: string
  shape?: Shape
  /** Finds the head, where element 1 of the reply only holds it. */
  head?: (holder: Row) => Row | undefined
  /** The key's name in requests, the extra that brings it, and the column that holds it. */
  key: [member: string, extra: string, column: string]
  /** Further members of the request, given the last record; it is empty at first. */
  members?: (row: Row) => Row
  workflow?: {
    id: string | ((row: Row) => string)
    /** The id under which the rights to edit and delete are asked, where it isn't the bar's. */
    rightsId?: string
    /** A parameter that is read before the document. Unless it is "Y" there is no bar, and only the opener names an instance. */
    parameter?: string
    /** The columns of workflow id and instance. */
    columns: [id: string, instance: string]
    /** What is sent while no instance is known, where that isn't "0". */
    noInstance?: string | number
    /** Attachments are offered in the bar. */
    attachments?: boolean
    /** Some documents are in no workflow: they have no instance. With "bar" their rights are asked for all the same. */
    optional?: boolean | 'bar'
    /** The column of its step. Where that isn't the step that the list has handed over as `sWPID`, the list hears of a change. */
    step?: string
    /** The bar stands also below a document that the server has refused to show. */
    evenRefused?: boolean
    /** The request names the instance only where the opener has named nothing else. */
    lastResort?: boolean
    /** Handed to the submit page. */
    param?: (row: Row) => Row
  }
  /** What the opener hears on leaving: always `refreshrecord` (the default), only after a delete, or nothing. */
  reports?: 'always' | 'deleted' | 'never'
  /** Which news of an editor make it load anew; all of them without this. */
  renews?: (detail: Row) => boolean
  /** The key's name in `refreshrecord`, where it isn't that of requests. */
  reportedAs?: string
  /** Runs when the user has been told that the server refuses to show the document. */
  refused?: () => unknown
  /** For lists that rewrite their row in place of loading it: what `refreshrecord` tells them. Without a document it tells nothing. */
  summary?: (row: Row) => Row
  /** Runs after each successful load. */
  loaded?: (row: Row, reply: Reply) => void
  /** Runs after a refused or lost one. */
  failed?: () => void
}

interface Removal {
  record?: Row
  event?: string
  withInstance?: boolean
  /** All that is sent, for a delete without `BDO`. */
  members?: Row
}

/** A head that is a reply of its own brings its own refusal. */
function whyNoHead(holder: Row) {
  const parts = Object.values(holder).map(rowsOf)
  return textOf(parts.find((part) => part[0]?.RESULT === 'N')?.[1]?.ERRINFO, '未查询到数据！')
}

export function useDocument(options: DocumentOptions) {
  const { view, shape, key, workflow, reports = 'always' } = options
  const [member, extra, column] = key
  const page = usePage()
  const reply = shallowRef<Reply>()
  const headOf = options.head ?? ((holder: Row) => holder)
  const row = computed<Row>(() => (reply.value && headOf(reply.value[1])) ?? {})
  const loading = ref(false)
  let change: '' | 'EDIT' | 'DELETE' = ''
  let loads = 0
  /** Unknown until the workflow's parameter has come. */
  let switchedOn = workflow?.parameter ? undefined : true

  const id = () => textOf(row.value[column], page.extra(extra))
  const stored = (column: string) => (switchedOn ? row.value[column] : '')
  const instance = () => (workflow ? textOf(stored(workflow.columns[1]), page.extra('WFINST', '0')) : '')
  /** Whether the document is in a workflow: with the bar, and rights to ask for. */
  const governed = () => !!workflow && !(workflow.optional && ['', '0'].includes(instance()))
  const workflowId = () => (typeof workflow?.id === 'function' ? workflow.id(row.value) : (workflow?.id ?? ''))

  const load = () => turnTo(id())
  async function turnTo(wanted: string) {
    const byInstance = !workflow?.lastResort || (!page.extra(extra) && page.extra('WFINST'))
    const WFINST = instance() === '0' ? (workflow?.noInstance ?? '0') : instance()
    const flow = workflow && byInstance && { WFID: textOf(stored(workflow.columns[0]), page.extra('WFID')), WFINST }
    const own = ++loads
    loading.value = true
    switchedOn ??= await parameters(workflow!.parameter!).then((values) => values && values[workflow!.parameter!] === 'Y')
    if (switchedOn === undefined) return void (loading.value = false)
    const refused = (error: Row) => {
      toast(refusal([{}, error]))
      if (workflow?.evenRefused) showBar()
      options.refused?.()
    }
    const members = pack({ [member]: wanted, ...options.members?.(row.value), ...flow }, shape)
    const loaded = await askReply(view, members, { refused })
    if (own !== loads) return
    loading.value = false
    if (!loaded?.[1]) return options.failed?.()
    if (!headOf(loaded[1])) return toast(whyNoHead(loaded[1]))
    reply.value = loaded
    options.loaded?.(loaded[1], loaded)
    if (workflow?.step && textOf(loaded[1][workflow.step]) !== page.extra('sWPID')) change = 'EDIT'
    showBar()
  }
  function showBar() {
    if (workflow && switchedOn && governed())
      tavowf.InitWorkFlow(workflowId(), instance(), workflow.attachments ? 'Y' : 'N', workflow.param?.(row.value), page.window)
  }

  function report(type: typeof change) {
    const detail = { REFRESHTYPE: type, [options.reportedAs ?? member]: id(), WFINST: instance() }
    if (!options.summary) page.tell('refreshrecord', detail)
    else if (reply.value) page.tell('refreshrecord', { ...detail, REFRESHTYPE: type || 'EDIT', ...options.summary(row.value) })
  }

  page.on('refresh refresh1', (detail) => {
    if (options.renews?.(detail ?? {}) === false) return
    change = 'EDIT'
    return load()
  })
  // The page is about to begin anew and to forget what was changed.
  page.on('pagereload', () => report('EDIT'))
  page.onLeave(() => {
    if (reports === 'always' || (reports === 'deleted' && change === 'DELETE')) report(change)
    tavowf.RefreshWFView(page.window)
  })
  void load()

  return reactive({
    row,
    /** The last successful reply, whole, as editors take it. */
    reply,
    id: computed(id),
    governed: computed(governed),
    load,
    /** Shows another record of the kind; until that has come, the page's record stays what it is. */
    turnTo,
    loading,

    /** Entries for the menu "操作"; without a document they do nothing but say so. */
    menu: (entries: () => MenuEntry[]) =>
      computed(() =>
        entries().map((entry) => ({ ...entry, run: () => (reply.value ? entry.run() : toast('单据尚未加载，请稍后重试！')) })),
      ),
    /** Whether the workflow grants the right; says so when not. */
    async may(right: 'CanEdit' | 'CanDelete', refusal = right === 'CanEdit' ? '没有编辑权限！' : '没有删除权限！') {
      if (!governed() && workflow?.optional !== 'bar') return true
      const rights = await tavowf.GetWFMenuRight(workflow?.rightsId ?? workflowId(), instance())
      if (rights && rights[right] !== true) toast(refusal)
      return rights?.[right] === true
    },
    /** Deletes after a question, then leaves. `record` names it where the delete wants other members than the view. */
    async remove(operation: string, { record = { [member]: id() }, event, withInstance = !!workflow, members }: Removal = {}) {
      if (!(await confirm('是否删除当前记录？', { ok: '删除' }))) return
      const BDO = JSON.stringify([record])
      if (!(await ask(operation, members ?? (withInstance ? { WFINST: instance(), BDO } : { BDO })))) return
      change = 'DELETE'
      if (event) page.tell(event)
      await page.back()
      toast('删除成功!')
    },
    /** Runs an operation on the document and loads it anew. */
    async run(operation: string, done: string, members: Row = {}, as = shape) {
      if (!(await ask(operation, pack({ [member]: id(), ...members }, as)))) return
      toast(done)
      await load()
    },
  })
}
export type DocumentView = ReturnType<typeof useDocument>
