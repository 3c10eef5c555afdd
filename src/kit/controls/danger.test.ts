import { expect, test } from 'vitest'
import { alert, choose, confirm } from '@/platform/dialogs'
import { logIn, settle } from '@/testing/client'

test.each<[string, () => unknown, string[]]>([
  ['a sheet', () => choose(['提交', '否决', '删除消息', '取消作废']), ['否决', '删除消息']],
  ['a question with a plain answer', () => confirm('你确定要删除【合同】文件？'), ['确定']],
  ['a question that only mentions deleting', () => confirm('该行已删除，是否继续？'), []],
  ['a notice', () => alert('请确认删除原因！'), []],
])('only what destroys is red: %s', async (_, open, red) => {
  logIn()
  open()
  await settle()
  expect([...document.querySelectorAll('.dialog .danger')].map((button) => button.textContent?.trim())).toEqual(red)
})
