/** The two kinds of service order: one record and one workflow, for dealers or for new customers. */
import { ask, con } from '@/logic/ask'
import { textOf } from '@/logic/values'
import type { Field } from '@/kit'

export type Kind = 'JXS' | 'XKH'

interface Edition {
  /** Whom the order serves. */
  name: string
  editor: string
  view: string
  /** The page behind the list's "更多". */
  conditions: string
  /** How the editor gets its customer. */
  customer: Pick<Field, 'pick' | 'picked'>
}

export const kinds: Record<Kind, Edition> = {
  JXS: {
    name: '经销商',
    editor: 'html/CC/CC_JXSFWD/jxsfwdedit',
    view: 'html/CC/CC_JXSFWD/jxsfwdview',
    conditions: 'html/CC/CC_JXSFWD/jxsfwdlist_gdtj',
    customer: {
      pick: ['html/pub/selkh', { KJDWID: 'ALL', KHLX: 'F' }],
      picked: ({ KHID, KHMC }, form) => form.set('KHID', { ID: KHID, MSG: KHMC }),
    },
  },
  XKH: {
    name: '新客户',
    editor: 'html/CC/CC_XKHFWD/xkhfwdedit',
    view: 'html/CC/CC_XKHFWD/xkhfwdview',
    conditions: 'html/CC/CC_XKHFWD/xkhfwdlist_gdtj',
    customer: {
      pick: ['html/CC/CC_XKHFWD/selxkhxx'],
      async picked({ ID, former }, form) {
        const [customer] = (await ask('CC_XKHXX_VIEW', con({ KHID: ID }))) ?? []
        if (!customer) return false
        form.take(customer, { KHID: ['XKHXX_KHID', 'XKHXX_KHMC'], KHDJMC: 'DJMC' })
        // Without a contact of his own, the one that was typed for him stays. His picker answers no name for `again` to go by.
        if (textOf(customer.XKHXX_LXR)) form.take(customer, { DJR: 'XKHXX_LXR' }, ID === former)
      },
    },
  },
}

export const isKind = (code: unknown): code is Kind => code === 'JXS' || code === 'XKH'

/** Both kinds share these two pages. */
export const linePage = 'html/CC/CC_XKHFWD/xkhfwdlist_xkhfwdmx'
export const evaluationPage = 'html/CC/CC_XKHFWD/xkhfwdlist_pj'

/** The evaluating posts, in the order of the switches of `OQ00000688`. */
export const posts = ['大区经理', '营销总监', '总经理']
