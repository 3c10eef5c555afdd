/**
 * A document's view: it loads by key or by workflow instance, keeps the last
 * successful reply, shows the workflow bar, asks for rights, and tells the page
 * that opened it what became of the document.
 */
import { computed, reactive, ref, shallowRef } from 'vue'
import { confirm, toast } from '@/platform/dialogs'
import { ask, askReply, pack, refusal } from '@/logic/ask'
import type { Reply } from '@/logic/request'
import { parameters } from '@/logic/tavopub'
import { tavowf } from '@/logic/tavowf'
import { rowsOf, textOf, type Row } from '@/logic/values'
import { usePage } from '../page/page'
import type { MenuEntry } from '../page/Screen.vue'
import type { DocumentOptions, Removal } from './options'

/** A head that is a reply of its own brings its own refusal. */
function whyNoHead(holder: Row) {
  const parts = Object.values(holder).map(rowsOf)
  return refusal(parts.find((part) => part[0]?.RESULT === 'N') ?? [], textOf(holder.ERRINFO, '未查询到数据！'))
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

  function workflowMembers() {
    if (!workflow || (workflow.lastResort && (page.extra(extra) || !page.extra('WFINST')))) return {}
    return {
      WFID: textOf(stored(workflow.columns[0]), page.extra('WFID')),
      WFINST: instance() === '0' ? (workflow.noInstance ?? '0') : instance(),
    }
  }

  async function load() {
    const own = ++loads
    loading.value = true
    switchedOn ??= await parameters(workflow!.parameter!).then((values) => values && values[workflow!.parameter!] === 'Y')
    if (switchedOn === undefined) return void (loading.value = false)
    let wasRefused = false
    function refused(no: Reply) {
      wasRefused = true
      toast(refusal(no))
      if (workflow?.evenRefused) showBar()
    }
    const members = pack({ [member]: id(), ...options.members?.(row.value), ...workflowMembers() }, shape)
    const loaded = await askReply(view, members, { refused })
    if (own !== loads) return
    loading.value = false
    if (!loaded?.[1]) return void options.failed?.(wasRefused)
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
    if (typeof reports !== 'function') page.tell('refreshrecord', detail)
    else if (reply.value) page.tell('refreshrecord', { ...detail, REFRESHTYPE: type || 'EDIT', ...reports(row.value) })
  }

  page.on('refresh refresh1', (detail) => {
    if (options.renews?.(detail ?? {}) === false) return
    change = 'EDIT'
    return load()
  })
  // The page is about to begin anew and to forget what was changed.
  page.on('pagereload', () => report('EDIT'))
  page.onLeave(() => {
    if (reports === 'deleted' ? change === 'DELETE' : reports !== 'never') report(change)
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
    /** Deletes after a question, then leaves. */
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
