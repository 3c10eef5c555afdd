/**
 * Region and community of a form belong together: a community brings its region, and another region `empties` the community.
 * Call `lookUp` when the community has been picked or filled in.
 */
import { computed, reactive, shallowRef } from 'vue'
import { communityOf } from '@/logic/SO/SO_KHWH/address'
import { textOf, type Row } from '@/logic/values'
import type { Form } from '@/kit'

export function useCommunity(form: Form, { region = 'QY', community = 'XQ', setsRegion = true } = {}) {
  const told = shallowRef<{ id: string; row?: Row }>()
  /** The chosen community, once the server has told about it. */
  const row = computed({
    get: () => (told.value?.id === form.text(community) ? told.value.row : undefined),
    set: (row) => (told.value = { id: form.text(community), row }),
  })
  return reactive({
    row,
    street: computed(() => textOf(row.value?.U_XQWH_DZ)),
    selfBuilt: computed(() => row.value?.U_XQWH_ZJFBZ === 'Y'),
    /** False when a community is chosen and could not be read: a field's choice of it is then taken back. */
    async lookUp() {
      const id = form.text(community)
      if (!id) return true
      const found = await communityOf(id)
      if (!found || form.text(community) !== id) return false
      row.value = found
      if (setsRegion) form.set(region, { ID: found.U_XQWH_KHDQ, MSG: found.KHDQ_DQMC })
      return true
    },
    /** For a region that doesn't empty the community by itself: the one that lies in the picked region stays. */
    regionChosen() {
      const { U_XQWH_KHDQ, U_KHDZ_QY } = row.value ?? {}
      if (form.text(region) !== textOf(U_XQWH_KHDQ, textOf(U_KHDZ_QY))) form.clear(community)
    },
  })
}
