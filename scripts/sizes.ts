/** Builds the client and prints how big it is. */
import { gzipSync } from 'node:zlib'
import { build, type Rollup } from 'vite'
import { print } from './figures'

const { output } = (await build({ logLevel: 'warn' })) as Rollup.RollupOutput
/**
 * A chunk holds its text in `code`, an asset in `source`. Each file is compressed by itself.
 */
const zipped = (file: Rollup.OutputChunk | Rollup.OutputAsset) => gzipSync(file.type === 'chunk' ? file.code : file.source).length
const index = output.find(({ fileName }) => fileName === 'index.html') as Rollup.OutputAsset
/**
 * Files named in index.html are fetched at the start; they count there and not among the pages.
 */
const first = output.filter((file) => file !== index && String(index.source).includes(file.fileName))
const pages = output
  .flatMap((file) => {
    // A chunk counts as a page by the module it stands for: /src/html/SO/list.vue gives
    // html/SO/list, while a file in another subfolder of src gives nothing.
    const [, path] =
      (file.type === 'chunk' && /\/src\/((?:html\/[^?]*|static\/[^?]*|[^/?]*))\.(?:vue|ts)$/.exec(file.facadeModuleId ?? '')) || []
    return path && !first.includes(file) ? [{ path, size: zipped(file) }] : []
  })
  .sort((a, b) => b.size - a.size)

console.log('\nsize, compressed')
print(
  'script and style of the start',
  first.map(zipped).reduce((sum, size) => sum + size, 0),
  'kB',
  120,
)
// Sorted from the largest down, so the middle entry is the median and the first the largest.
print(`median of ${pages.length} pages`, pages[pages.length >> 1].size, 'kB', 3)
print(`largest: ${pages[0].path}`, pages[0].size, 'kB', 15)
