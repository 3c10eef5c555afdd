/** What the views of the editions QVR and PRUL share: the loaded customer, and the entries of "操作" that both have. */
import { computed } from 'vue'
import { firstRow } from '@/logic/CC/CC_KHBB/khbb'
import { useParameters } from '@/logic/tavopub'
import type { Row } from '@/logic/values'
import { useDocument, usePage, type MenuEntry } from '@/kit'
import { customerActions } from '../customers/actions'

export function useEditionView(edition: string, parameterIds: string) {
  const page = usePage()
  const settings = useParameters(parameterIds)

  const view = useDocument({
    view: `${edition}_VIEW`,
    shape: 'con',
    key: ['KHID', 'KHID', 'KH_KHID'],
    head: ({ KH }) => firstRow(KH),
  })
  const lists = computed<Row>(() => view.reply?.[1] ?? {})
  const actions = customerActions(page, view)

  return {
    view,
    settings,
    lists,
    actions,
    /** The head with its address and phones. */
    details: computed<Row>(() => ({ ...view.row, ...firstRow(lists.value.KHDZ), ...firstRow(lists.value.KHDH) })),
    /** `address` are further extras of the address page, and `own` stands behind its entry. */
    entries: (address: Row, ...own: MenuEntry[]): MenuEntry[] => [
      {
        caption: '编辑',
        run: async () => (await view.fresh()) && page.open(`html/CC/${edition}/khbbedit`, { TYPE: 'EDIT', KH: view.reply }),
      },
      actions.status(),
      actions.address(settings.OQ00000497 === 'Y', () => ({ ZWTX152: '2', ...address })),
      ...own,
      actions.assign(() => ({ KH: lists.value.KH, KJDWID: view.row.KH_KJDWID })),
      actions.remove(),
      actions.attachments(),
    ],
  }
}
