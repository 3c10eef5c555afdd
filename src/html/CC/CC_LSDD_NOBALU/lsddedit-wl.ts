/*
 * Builds the sales line editor, singling out SOMX_XSXJ when OQ00000141 is 'N'.
 */
import { defineLineEditor } from '@/kit'
import { salesLineEditor } from '@/features/orders/lineEditor'

export default defineLineEditor(({ extra }) => salesLineEditor((field) => field === 'SOMX_XSXJ' && extra('OQ00000141') === 'N'))
