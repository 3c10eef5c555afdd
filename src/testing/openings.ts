/** What pages are handed by whoever opens them, on demo data. Each module has a file in `openings`; a page that needs nothing has no entry. */
import type { Values } from '@/platform/windows'

export interface Opening {
  /** The general manager, or in the car edition its user, unless told otherwise. */
  user?: string
  /** A function runs logged in, so it may ask the server for a record as the opener would. */
  extras?: Values | (() => Promise<Values>)
  /** The note of a part that rightly has nothing to show. */
  empty?: string
}
export type Openings = Record<string, Opening>

const files = import.meta.glob<Openings>('./openings/*.ts', { eager: true, import: 'default' })
const openings: Openings = Object.assign({}, ...Object.values(files))

export const userOf = (path: string) => openings[path]?.user ?? (path.startsWith('html/car/') ? 'CAR' : 'BOSS')
export const emptyNotesOf = (path: string) => [openings[path]?.empty ?? []].flat()
export async function extrasOf(path: string): Promise<Values> {
  const { extras = () => handedByFrame(path) } = openings[path] ?? {}
  return typeof extras === 'function' ? extras() : extras
}

/** A list that is named after its frame needs no entry: the frame is opened, and tells what it hands on. */
async function handedByFrame(path: string) {
  const frame = /^(.*?)_(sub\w*|cx|md|lx)$/.exec(path)?.[1]
  if (!frame || !openings[frame]) return {}
  // Not at the top: `npm run look` reads this file in a browser, which can't load the demo server.
  const { visit } = await import('./client')
  const { window } = await visit(frame, await extrasOf(frame))
  return window.children.find((child) => child.path === path)?.extras ?? {}
}
