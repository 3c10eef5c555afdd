/*
 * Extends the shared order line editor for dealer orders, showing quantity, unit price and
 * subtotal.
 */
import { defineLineEditor } from '@/kit'
import { amountFields, orderLineEditor } from '@/features/orders/lineEditor'

export default defineLineEditor(() => ({
  ...orderLineEditor,
  names: ['sWLXX', 'editID', 'delID', 'SOXH'],
  members: 'XQSL JG SOXH',
  fields: Object.values(amountFields(['XQSL', 'JG', 'JE'], ['单价', '小计'])),
}))
