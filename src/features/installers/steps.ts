/** The selected step of a task line's timeline, with its photos and what may be done with them. */
import { computed, reactive, ref, watch } from 'vue'
import { askYesOrNo, toast } from '@/platform/dialogs'
import { ask, pack } from '@/logic/ask'
import { lineOf, nextStep, sameStep, stepsOf } from '@/logic/DC/DC_MYWORKNEW/myworkview'
import { textOf, type Row } from '@/logic/values'
import type { DocumentView } from '@/kit'
import { guarded, photoButtons, type TaskActions } from '../taskOrders/actions'
import { stepPhotos } from '../taskOrders/photos'
import { photoRefusal } from './work'

export function useSteps(order: DocumentView, actions: TaskActions, RWDMXID: string) {
  const all = computed(() => stepsOf(order.row))
  /** Only a step that the user has tapped since the last load offers its approval. */
  const tapped = ref<number>()
  watch(all, () => (tapped.value = undefined))
  const current = computed(() => all.value.find(({ place }) => place === tapped.value) ?? nextStep(all.value))

  async function SHGCRWDJD(TYPE: 'Y' | 'N') {
    const RWDJDID = current.value?.key
    if (!RWDJDID) return toast('没有选中的工程进度，不允许操作！')
    const action = TYPE === 'Y' ? '审核' : '取消审核'
    const chosen = tapped.value
    const asSeen = await order.asSeen()
    // The step stays selected while the order is read anew.
    tapped.value = chosen
    if (!asSeen || !(await askYesOrNo(`是否${action}当前进度？`))) return
    if (!(await ask('DC_GCRWDJD_SH', pack({ ...actions.keys(), RWDJDID, TYPE }, 'bdo')))) return
    toast(`${action}成功！`)
    await order.renew()
  }

  /** Opens the photos of the step on the screen, also when a colleague has reported it meanwhile and another one is next. */
  async function openPhotos(deleting?: Row) {
    const [shown, wasTapped] = [current.value, tapped.value !== undefined]
    if (!(await order.fresh({ orShown: !deleting }))) return
    const step = shown ? sameStep(all.value, shown) : current.value
    if (shown && !step) return toast('单据内容已改变，请核对后再操作！')
    if (wasTapped) tapped.value = step?.place
    const { U_GCRWD_XTMC: XTMC, OQ00000224, OQ00000270 } = order.row
    const { key: XTJDXH = '', name: XTJDMC = '', row: IMG = '' } = step ?? {}
    const extras = { XTJDXH, XTJDMC, XTMC, IMG, OQ00000224: textOf(OQ00000224, 'N'), OQ00000270, ...(deleting ?? { RWDMXID }) }
    return guarded([!deleting && photoRefusal(order.row, lineOf(order.row).accepted)], () =>
      actions.step('gcdnewimg', { optTYPE: 'MYWORK', ...extras }),
    )
  }

  const buttons = computed(() => {
    const { type, state } = current.value ?? {}
    const underApproval = order.row.OQ00000312 !== 'N'
    if (underApproval && type && type !== lineOf(order.row).type) return []
    const offered = underApproval && tapped.value !== undefined && state
    return [
      { caption: '审核', hidden: offered !== 'N', run: () => SHGCRWDJD('Y') },
      { caption: '取消审核', hidden: offered !== 'Y', run: () => SHGCRWDJD('N') },
      ...photoButtons(openPhotos, { optCZTYPE: 'DEL' }),
    ]
  })
  const photos = computed(() => stepPhotos(current.value?.row ?? {}).reverse())

  return reactive({ all, tapped, current, buttons, photos })
}
