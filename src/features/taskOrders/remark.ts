import { confirm } from '@/platform/dialogs'

/** Asked before the quotation's lines go into a remark that holds a text: true to append, false to replace. */
export const appendsToRemark = () => confirm('备注中已经有内容,追加内容选择[是]，覆盖内容选择[否]', { ok: '是', cancel: '否' })
