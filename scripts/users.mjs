import { readdirSync, readFileSync } from 'node:fs'
import { dirname, join } from 'node:path/posix'

const bare = (file) => file.replace(/(\/index)?\.(ts|vue)$/, '')
const isTest = (file) => file.endsWith('.test.ts')
const isPage = (file) => /^src\/([^/]+\.vue|(html|static)\/.+)$/.test(file) && !isTest(file)
const pathOf = (page) => bare(page).replace('src/', '')
const importsOf = (file, text) =>
  [...text.matchAll(/\b(?:from |import\()'(@|\.\.?)(\/[^']+)'/g)].map(([, start, rest]) =>
    bare(start === '@' ? `src${rest}` : join(dirname(file), start + rest)),
  )

const texts = new Map(
  ['src', 'server']
    .flatMap((folder) => readdirSync(folder, { recursive: true }).map((file) => `${folder}/${file.replaceAll('\\', '/')}`))
    .filter((file) => /\.(ts|vue)$/.test(file) && !file.startsWith('src/testing/'))
    .map((file) => [file, readFileSync(file, 'utf8')]),
)
const files = [...texts.keys()]
const imports = files.map((file) => [file, importsOf(file, texts.get(file))])

/** What a change of this file or folder may break: the files that use it, directly or through others, the paths of the pages among them, and the tests. */
export function usersOf(path) {
  // The files of a server module work for its `index.ts`, which names the pages.
  const [start] = /^server\/modules\/[^/]+/.exec(path) ?? [path]
  const users = new Set(files.filter((file) => file === start || file.startsWith(`${start}/`)))
  for (const used of users)
    // Modules of the server lend each other small helpers. What matters is the pages that a module serves, whose paths or folders it names.
    if (used.startsWith('server/modules/')) {
      const served = isTest(used) ? [] : (texts.get(used).match(/\bhtml\/\w[\w/]*/g) ?? [])
      for (const file of files) if (isPage(file) && served.some((start) => pathOf(file).startsWith(start))) users.add(file)
    } else for (const [file, names] of imports) if (names.includes(bare(used))) users.add(file)

  const pages = [...users].filter(isPage).map(pathOf)
  // A test reaches a page from those beside it, so it may name any of them, or their folder. The pickers' folder has too many.
  const names = pages.flatMap((page) => {
    const [file, folder] = page.split('/').reverse()
    return !folder || folder === 'pub' ? [`'${file}`, `pub/${file}`] : [`${folder}/`, `${folder}'`]
  })
  // Tests of the kit and of the main window only borrow pages.
  const mayOpen = (file) => /^src\/(html|features)\//.test(file) || pages.includes(pathOf(file).replace('.test', ''))
  const tests = files.filter(
    (file) => isTest(file) && (users.has(file) || (mayOpen(file) && names.some((name) => texts.get(file).includes(name)))),
  )
  return { files: [...users], pages, tests }
}
