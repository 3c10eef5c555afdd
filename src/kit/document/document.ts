/**
 * A document's view: it loads by key or by workflow instance, shows the workflow
 * bar and asks for rights. Whoever edits or approves does it on what the server
 * has now: a record that is known to be old is handed to no other page.
 */
import { computed, reactive, ref, shallowRef } from 'vue'
import { confirm, toast } from '@/platform/dialogs'
import { ask, askReply, noData, pack, refusal, saysNothing } from '@/logic/ask'
import type { Reply } from '@/logic/request'
import { parameters } from '@/logic/tavopub'
import { tavowf } from '@/logic/tavowf'
import { rowsOf, textOf, type Row } from '@/logic/values'
import { noteWrite } from '@/logic/writes'
import { usePage } from '../page/page'
import type { MenuEntry } from '../page/Screen.vue'
import { isAsSeen } from './asSeen'
import type { DocumentOptions, Removal } from './options'
import { standing } from './workflow'

/** The refused parts of a reply, which are replies of their own. */
const refusedParts = (holder: Row) =>
  Object.values(holder)
    .map(rowsOf)
    .filter((part) => part[0]?.RESULT === 'N')

export function useDocument(options: DocumentOptions) {
  const { view, shape, key, workflow } = options
  const [member, extra, column] = key
  const page = usePage()
  const reply = shallowRef<Reply>()
  const headOf = options.head ?? ((holder: Row) => holder)
  const row = computed<Row>(() => (reply.value && headOf(reply.value[1])) ?? {})
  const loading = ref(false)
  let loads = 0
  /** Unknown until the workflow's parameter has come. */
  let switchedOn = workflow?.parameter ? undefined : true

  const id = () => textOf(row.value[column], page.extra(extra))
  const place = () => standing(workflow, row.value, { ...page.extras, key: page.extra(extra) }, switchedOn)

  /** Gives the reply, or undefined when there is none and the user has been told. */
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
    const members = pack({ [member]: id(), ...options.members?.(row.value), ...place().members }, shape)
    const loaded = await askReply(view, members, { refused })
    if (own !== loads) return
    loading.value = false
    if (!loaded?.[1]) return void options.failed?.(wasRefused)
    const parts = refusedParts(loaded[1])
    // A record without the lines that were refused would be saved without them.
    const missing = headOf(loaded[1]) ? parts.find((part) => !saysNothing(part)) : (parts[0] ?? [])
    if (missing) return void toast(refusal(missing, refusal(loaded, noData)))
    reply.value = loaded
    options.loaded?.(loaded[1], loaded)
    const step = workflow?.step && textOf(loaded[1][workflow.step])
    if (step && step !== page.extra('sWPID')) noteWrite()
    showBar()
    return loaded
  }
  /** After a change. When the record can't be read again, it is better not to have it than to have the old one. */
  async function renew() {
    const own = loads + 1
    if (!(await load()) && own === loads) reply.value = undefined
  }
  const fresh = async ({ orShown = false } = {}) => (!!(await load()) || (orShown && !!reply.value)) && page.window.inView
  page.window.unchanged = async () => {
    const seen = JSON.stringify(reply.value)
    const now = await load()
    return now && JSON.stringify(now) === seen
  }
  function showBar() {
    const { id, instance, governed } = place()
    if (switchedOn && governed)
      tavowf.InitWorkFlow(id, instance, workflow?.attachments ? 'Y' : 'N', workflow?.param?.(row.value), page.window)
  }

  page.on('refresh refresh1', (detail) => options.renews?.(detail ?? {}) !== false && renew())
  page.onLeave(() => tavowf.RefreshWFView(page.window))
  void load()

  return reactive({
    row,
    /** The last successful reply, whole, as editors take it. None once the record has changed and can't be read. */
    reply,
    id: computed(id),
    governed: computed(() => place().governed),
    load,
    loading,
    /** Loads anew after the page has changed the record. */
    renew,
    /**
     * Reads the record anew for an editor; false when that fails or the user has gone on meanwhile. With `orShown` the record
     * that is shown will do when that fails: who adds photos often stands where there is hardly a network.
     */
    fresh,
    /** For an approval outside the workflow: false when the record has changed since the user saw it, or can't be read. */
    asSeen: () => isAsSeen(page.window),

    /** Entries for the menu "操作"; without a document they do nothing but say so. */
    menu: (entries: () => MenuEntry[]) =>
      computed(() =>
        entries().map((entry) => ({ ...entry, run: () => (reply.value ? entry.run() : toast('单据尚未加载，请稍后重试！')) })),
      ),
    /** Whether the workflow grants the right; says so when not. An editor that follows gets the record as it is now. */
    async may(right: 'CanEdit' | 'CanDelete', refusal = right === 'CanEdit' ? '没有编辑权限！' : '没有删除权限！') {
      const { id, instance, governed } = place()
      if (governed || workflow?.optional === 'bar') {
        const rights = await tavowf.GetWFMenuRight(workflow?.rightsId ?? id, instance)
        if (!rights || !page.window.inView) return false
        if (rights[right] !== true) return void toast(refusal)
      }
      return right === 'CanDelete' || fresh()
    },
    /** Deletes after a question, then leaves. */
    async remove(operation: string, { record = { [member]: id() }, event, withInstance = !!workflow, members }: Removal = {}) {
      // Above another record the question would mean that one.
      if (!page.window.inView || !(await confirm('是否删除当前记录？', { ok: '删除' }))) return
      const BDO = JSON.stringify([record])
      if (!(await ask(operation, members ?? (withInstance ? { WFINST: place().instance, BDO } : { BDO })))) return
      if (event) page.tell(event)
      await page.back()
      toast('删除成功!')
    },
    /** Runs an operation on the document and loads it anew. */
    async run(operation: string, done: string, members: Row = {}, as = shape) {
      if (!(await ask(operation, pack({ [member]: id(), ...members }, as)))) return
      toast(done)
      await renew()
    },
  })
}
export type DocumentView = ReturnType<typeof useDocument>
