import { computed, reactive, ref, shallowRef } from 'vue'
import { ask, con } from '@/logic/ask'
import { rowsOf, type Row } from '@/logic/values'
import { usePage } from '@/kit'

/** The order behind a task, as `Screen` takes a document. It isn't asked for unless `ready` agrees. */
export function useQuotedOrder(members: Row, ready?: () => Promise<unknown>) {
  const reply = shallowRef<Row>()
  const loading = ref(false)

  async function load() {
    loading.value = true
    if (!ready || (await ready())) reply.value = (await ask('DLG_XSBJD_RUN', con(members)))?.[0] ?? reply.value
    loading.value = false
  }
  usePage().on('refresh', load)
  void load()
  return reactive({ reply, loading, load, row: computed(() => reply.value ?? {}), lines: computed(() => rowsOf(reply.value?.SOMX)) })
}
