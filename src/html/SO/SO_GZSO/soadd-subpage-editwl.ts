/*
 * Builds on the shared order line editor, but replaces its fields and members; the spread comes
 * first so that these two win.
 */
import { defineLineEditor } from '@/kit'
import { amountFields, giftFields, orderLineEditor, referenceFields } from '@/features/orders/lineEditor'

export default defineLineEditor(() => ({
  ...orderLineEditor,
  fields: [...Object.values(amountFields()), ...referenceFields(), ...giftFields],
  members: 'WLID XSSL XSJG XH ZPBZ MDZT',
}))
