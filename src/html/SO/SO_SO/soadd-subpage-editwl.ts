/*
 * Supplies the sales line editor with a test of whether a field is listed in the extra OQ00000064.
 */
import { listHolds } from '@/logic/values'
import { defineLineEditor } from '@/kit'
import { salesLineEditor } from '@/features/orders/lineEditor'

export default defineLineEditor(({ extra }) => salesLineEditor((field) => listHolds(extra('OQ00000064'), field)))
