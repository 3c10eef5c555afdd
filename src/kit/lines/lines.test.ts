/*
 * Checks the two ways of editing a document's lines, `useLines` with an editor on a page of its
 * own and `useLineForms` in place, and which windows stay open around a saved document. Each test
 * registers small pages with `withPages` before `visit` opens one, and catches what their setup
 * creates in outer variables. It then taps through the pages and reads the result from there.
 */
import { expect, test } from 'vitest'
import { defineComponent, h, type Component } from 'vue'
import { registerPages } from '@/platform/windows'
import type { Line } from '@/logic/lines'
import { logIn, settle, toasts, top, visit, type Visit } from '@/testing/client'
import { missingPage } from '@/pages'
import type { Field } from '../form/form'
import { usePage, type Page } from '../page/page'
import { defineLineEditor, type LineEditorOptions } from './lineEditor'
import { useLineForms, type LineFormSet } from './lineForms'
import LineForms from './LineForms.vue'
import { useLines, type LineNames, type Lines } from './lines'

const names: LineNames = ['WLXX', 'editXH', 'delXH']
const fields: Field[] = [
  { name: 'SL', label: '数量', kind: 'number' },
  { name: 'FL', label: '分类', from: ['FL', 'FLMC'], pick: ['classes'] },
]
/**
 * A function, so that each call gives fresh objects: `useLines` takes an edit over by changing the
 * line itself. The numbers jump from 2 to 10, so the highest number and not the count must decide
 * which comes next.
 */
const stored = (): Line[] => [
  { XH: '1', SL: '7.00', FL: '', FLMC: '' },
  { XH: '2', SL: '', FL: '10', FLMC: '铜管' },
  { XH: '10', SL: '3', FL: '10', FLMC: '铜管', YFHBZ: 'Y' },
]
const heading = ({ XH }: Line) => `序号${XH}`

function withPages(pages: Record<string, Component>) {
  logIn()
  const classes = defineComponent(() => {
    const page = usePage()
    return () => h('button', { onClick: () => page.answer({ ID: '20', MSG: '风管' }) }, '风管')
  })
  const loaders = Object.entries({ ...pages, classes }).map(([path, page]) => [path, async () => ({ default: page })])
  registerPages(Object.fromEntries(loaders), missingPage)
}
async function pickClass(page: Visit) {
  await page.tapOn('[data-field=FL] button')
  await (await top()).tap('风管')
}

test.each([
  [false, ['1', '2', '10']],
  [true, ['1', '10']],
])('a line editor stays open for a faulty line; partial: %s', async (partial, meanwhile) => {
  let lines!: Lines, others!: Lines
  const options: LineEditorOptions = {
    title: '明细',
    names,
    heading,
    fields,
    partial,
    locked: ({ YFHBZ }) => YFHBZ === 'Y',
    checks: () => [['FL', '分类不允许为空！']],
    members: 'SL FL FLMC XH',
    numbers: 'SL',
  }
  withPages({
    editor: defineLineEditor(() => options),
    host: defineComponent(() => {
      ;[lines, others] = [useLines({ editor: 'editor', names }), useLines({ editor: 'editor', names })]
      return () => h('p')
    }),
  })
  const host = await visit('host')
  lines.fill(stored())
  others.fill(stored())
  // Not awaited, because `edit` settles only once the editor has answered, and the test must work
  // in it first.
  void lines.edit()
  const editor = await top()
  const trash = editor.element.querySelectorAll<HTMLElement>('[aria-label="删除"]')
  expect(trash).toHaveLength(2)
  trash[1].click()
  await editor.tap('确定')
  expect([toasts(), editor.window.closed]).toEqual([['分类不允许为空！'], false])
  expect(lines.lines.map(({ XH }) => XH)).toEqual(meanwhile)
  expect(lines.lines[0].SL).toBe('7.00')

  await pickClass(editor)
  await editor.tap('确定')
  expect((await top()).window).toBe(host.window)
  expect(lines.lines).toEqual([{ XH: '1', SL: '7', FL: '20', FLMC: '风管' }, stored()[2]])
  // Both sets listen for `editWL` on the same page. This one has no editor open, so its `open` is
  // 0 and it ignores the answer.
  expect(others.lines).toEqual(stored())
  lines.add([{}])
  expect(lines.lines.at(-1)!.XH, 'no number is given again').toBe('11')
})

test('lines edited in place are picked for, copied and deleted, and no number is given again', async () => {
  let lines!: LineFormSet
  withPages({
    host: defineComponent(() => {
      lines = useLineForms({ fields, start: 0 })
      lines.fill(stored())
      return () => h(LineForms, { lines, heading, copy: { SL: '0' } })
    }),
  })
  const host = await visit('host')
  await pickClass(host)
  await host.tapOn('.line-block:last-child [aria-label="删除"]')
  await host.tapOn('[aria-label="复制"]')
  expect(host.find('.line-block:last-child [data-field=SL] input')).toBe(document.activeElement)
  expect(JSON.parse(lines.text((line) => !!line.SL && line))).toEqual([
    { XH: '1', SL: '7.00', FL: '20', FLMC: '风管' },
    { XH: '11', SL: '0', FL: '20', FLMC: '风管' },
  ])
  expect(lines.text(() => false)).toBe('')
})

test('a new document is shown over its editor, which ends with that view; a later editor returns to the view', async () => {
  const pages: Page[] = []
  const heard: string[] = []
  const page = defineComponent(() => {
    const page = usePage()
    pages.push(page)
    page.on('refresh1', () => heard.push(page.window.id))
    return () => h('p')
  })
  withPages({ list: page, editor: page, view: page })
  const act = async (run: (page: Page) => unknown) => {
    void run(pages.findLast(({ window }) => !window.closed)!)
    await settle()
    return [...new Set(pages.filter(({ window }) => !window.closed).map(({ window }) => window))].map(({ id }) => id).join(' ')
  }
  await visit('list')
  await act((list) => list.open('editor'))
  expect(await act((editor) => editor.showSaved('view', { ID: '1' }))).toBe('list editor view')
  expect(await act((view) => view.reload())).toBe('list editor view')
  await act((view) => view.open('editor'))
  expect(await act((editor) => editor.showSaved('view', { ID: '1' }))).toBe('list editor view')
  // Going back from the view also closes the editor beneath it, so the user doesn't land in a form
  // that has been saved.
  expect(await act((view) => view.back())).toBe('list')
  expect(heard).toEqual(['view', 'list'])
})
