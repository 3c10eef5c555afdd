/** `npm run check` names the pages that its tests are to open; otherwise they open all. */
const wanted = (process.env.PAGES ?? '').split(',')
export const allWanted = !process.env.PAGES
export const isWanted = (path: string) => wanted.some((start) => path.startsWith(start))

const folders = wanted.map((page) => page.replace(/(?<=\/)[^/]+$/, ''))
/** Also true of what lies beside a wanted page, as the view that opens an editor. */
export const isNearWanted = (path: string) => folders.some((folder) => path.startsWith(folder))
