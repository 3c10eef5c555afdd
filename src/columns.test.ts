/** Whatever a page shows or fills a field from is a column that the server knows. A misspelt one would stay empty for ever. */
import { readdirSync, readFileSync } from 'node:fs'
import { expect, test } from 'vitest'

/** Columns of which the demo world has no value. */
const unused = 'QTSFK_WBDID QTSFK_GZXM SFXJ_DGPOID GCXM_BMFSKYH GCXM_BMFSKZH'
/** Members of lines and addresses that pages put together themselves. */
const own = 'JSFSMC YHZHMC BGWLLXID BGWLLXMC QYMC XQMC'

const sourcesOf = (folder: string) =>
  readdirSync(folder, { recursive: true })
    .map((file) => `${folder}/${file}`)
    .filter((file) => /(?<!\.test)\.(ts|vue)$/.test(file))
    .map((file) => ({ file, text: readFileSync(file, 'utf8') }))

const serverWords = new Set(sourcesOf('server').flatMap(({ text }) => text.match(/\w+/g) ?? []))
/** The server puts many columns together from a prefix and a name, so KH_MC is known where it says "MC". */
function isKnown(column: string) {
  const parts = column.split('_')
  return parts.some((_, place) => serverWords.has(parts.slice(place).join('_')))
}

/** Facts such as ['借用单号', 'YJJY_ID'], and what a field is filled `from`: a column, or an id and its text. */
const facts = /\['[^'\n]*\p{Script=Han}[^'\n]*', '([A-Z][A-Z\d]*_\w+)'/gu
const fields = /\bfrom: (?:'(\w+)'|\['(\w+)', '(\w+)'\])/g

test('every column that a fact or a field names is one of the server', () => {
  const named = ['src/html', 'src/features']
    .flatMap(sourcesOf)
    .flatMap(({ file, text }) =>
      [...text.matchAll(facts), ...text.matchAll(fields)].flatMap(([, ...columns]) =>
        columns.filter(Boolean).map((column) => ({ file, column })),
      ),
    )
  expect(named.length).toBeGreaterThan(1000)
  const exceptions = `${unused} ${own}`.split(' ')
  const unknown = named
    .filter(({ column }) => !isKnown(column) && !exceptions.includes(column))
    .map(({ file, column }) => `${column} in ${file}`)
  expect(unknown, `not a column of the server: ${unknown}`).toEqual([])
})
