/*
 * Checks the list of colleagues and the card of one of them: grouping and search, muting, and
 * calling. The list test scripts its users, while the muting test uses the server's own data, so
 * that the switch, the stored flag and the list can be compared.
 */
import { expect, test } from 'vitest'
import { shownDialogs } from '@/platform/dialogs'
import { answer, answered, logIn, settle, toasts, top, visit } from '@/testing/client'

/**
 * The search code is the letter with an X behind it, so a user in group B has "BX".
 */
const user = (ZJM: string, USRID: string, more = {}) => ({ ZJM, USRID, USRNAME: `name ${USRID}`, USRZJM: `${ZJM}X`, ...more })

test('users stand in groups by letter, in the order of the server', async () => {
  logIn()
  answer('SYS_GETTXL', answered(user('A', '1'), user('A', '2'), user('B', '3', { USERS_TSQJYBZ: 'Y' }), user('A', '4')))
  const page = await visit('html/txl/txllist')
  const groups = () =>
    [...page.element.querySelectorAll('section')].map((group) => [
      group.querySelector('h2')!.textContent,
      ...[...group.querySelectorAll('button')].map(({ id }) => id),
    ])
  // A stands twice, because a group is a run of neighbours with the same letter; sorting or
  // merging would break the server's order.
  expect(groups()).toEqual([
    ['A', '1', '2'],
    ['B', '3'],
    ['A', '4'],
  ])
  expect(page.find('[id="3"]').textContent).toContain('同事圈禁言')

  // Typed in small letters, though the code is "BX", so case doesn't count.
  await page.typeInto('.search input', 'bx')
  expect(groups()).toEqual([['B', '3']])
})

test.each([
  ['MANAGER', true, []],
  ['SALES', false, ['没有禁言权限！']],
])('when %s mutes a colleague, the switch shows what the server did', async (asking, muted, told) => {
  const server = logIn(asking)
  const list = await visit('html/txl/txllist')
  await list.tapOn('#INSTALL')
  const card = await top()
  const toggle = card.find('[role=switch]') as HTMLInputElement
  toggle.click()
  await settle()
  // The click has already flipped the switch, so after a refusal the page has to set it back.
  expect(toggle.checked).toBe(muted)
  expect(toasts()).toEqual(told)
  expect(server.find('USERS', 'USRID', 'INSTALL')!.USERS_TSQJYBZ === 'Y').toBe(muted)
  // The list below the card must follow without a new visit.
  expect(list.find('#INSTALL').textContent!.includes('同事圈禁言')).toBe(muted)
})

test.each([
  ['MANAGER', ['是否拨打 13901234568 电话？']],
  ['GUEST', []],
])('calling %s asks first, when there is a number', async (sUserID, asked) => {
  logIn()
  const card = await visit('html/txl/txlview', { sUserID })
  // The button is missing for a user without a number; the optional call then does nothing, and no
  // question may appear.
  card.element.querySelector<HTMLElement>('#btncall')?.click()
  expect(shownDialogs.dialogs.map(({ text }) => text)).toEqual(asked)
})
