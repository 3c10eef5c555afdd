/** The menu tree: groups of the home grid, their modules and folders, and the dashboards' widgets. Each server module adds its own entries. */
import { md5 } from 'js-md5'
import type { Application, Row } from './app'

const homeGrid = 410000000
const outsideGrid = 0

/** Where entries go, in the order of the home grid. The dashboards know the ids of "客户管理" (their tiles) and of their widgets' folders. */
const groups = {
  客户管理: { id: 410200000, parent: homeGrid, editions: ['hvac'] },
  销售管理: { id: 410300000, parent: homeGrid, editions: ['hvac'] },
  工程服务: { id: 410400000, parent: homeGrid, editions: ['hvac'] },
  库存采购: { id: 410500000, parent: homeGrid, editions: ['hvac'] },
  财务管理: { id: 410600000, parent: homeGrid, editions: ['hvac'] },
  经营报表: { id: 410700000, parent: homeGrid, editions: ['hvac'] },
  汽车业务: { id: 410800000, parent: homeGrid, editions: ['car'] },
  办公协同: { id: 410900000, parent: homeGrid, editions: ['hvac', 'car'] },
  看板: { id: 411000000, parent: outsideGrid, editions: ['hvac'] },
  汽车看板: { id: 411100000, parent: outsideGrid, editions: ['car'] },
}

/** The group that a role works in all day opens its home grid. */
const firstGroups: Record<string, keyof typeof groups> = { AZG: '工程服务', AZDZ: '工程服务', CKGLY: '库存采购', CW: '财务管理' }

/** The folder, in any group, of editions made for one client. */
export const clientEditions = '客户专版'

interface Entry {
  name: string
  /** A widget has neither page nor icon. */
  url?: string
  icon?: string
  /** Only where the client knows the entry by its id, as it does widgets. */
  id?: number
  /** Roles that have the module; everyone but guests without this. */
  roles?: string[]
  flag?: string
  /** The folder within the group that holds the entry. */
  folder?: string
  /** Lower comes first; 50 without it. */
  rank?: number
}
interface Placed extends Entry {
  id: number
  group: string
  rank: number
  /** Keeps the entries of one call together and in their order, whichever module comes first. */
  order: string
}

/** An id follows from the place alone, so that it stays when other entries come. */
const idOf = (...place: string[]) => 500_000_000 + (Number.parseInt(md5(place.join('/')).slice(0, 8), 16) % 500_000_000)

export function addMenu(app: Application, group: keyof typeof groups, ...entries: Entry[]) {
  const call = entries[0].url ?? entries[0].name
  entries.forEach((entry, index) => {
    const place = [group, entry.folder ?? '', entry.name]
    app.once('menu entry', place.filter(Boolean).join('/'))
    app.table('MENU').push({ id: idOf(...place), rank: 50, ...entry, group, order: `${call} ${100 + index} ${entry.name}` })
  })
}

/** Groups and folders are of the type "C", modules "M". */
const menuRow = (ORMDID: number, OMFATHERID: number, AMNAME: string, members: Row = {}): Row => ({
  ORMDID,
  OMFATHERID,
  AMNAME,
  AMTYPE: 'C',
  MDURL: '',
  MDICO: '',
  OQ00000348: '',
  ...members,
})

/** The rows that a user gets; groups and folders come only with an entry of theirs, and folders last. */
export function menuOf(app: Application, user: Row): Row[] {
  if (user.ROLEID === 'SXS') return []
  const edition = user.SYSTYPE === 'CARSYS' ? 'car' : 'hvac'
  const granted = (app.table('MENU') as Placed[])
    .filter(({ roles }) => !roles?.length || roles.includes(user.ROLEID))
    .sort((a, b) => a.rank - b.rank || (a.order < b.order ? -1 : 1))
  const isFirst = (group: string) => Number(group === firstGroups[user.ROLEID])
  const ordered = Object.entries(groups).sort(([a], [b]) => isFirst(b) - isFirst(a))

  return ordered.flatMap(([group, { id: groupId, parent, editions }]) => {
    const entries = granted.filter((entry) => entry.group === group)
    if (!entries.length || !editions.includes(edition)) return []
    const folders = new Set(entries.flatMap(({ folder }) => folder ?? []))
    return [
      menuRow(groupId, parent, group),
      ...entries.map(({ id, name, folder, url = '', icon = '', flag = '' }) =>
        menuRow(id, folder ? idOf(group, folder) : groupId, name, { AMTYPE: 'M', MDURL: url, MDICO: icon, OQ00000348: flag }),
      ),
      ...[...folders].map((folder) => menuRow(idOf(group, folder), groupId, folder, { MDURL: 'main-list', MDICO: 'folder.svg' })),
    ]
  })
}
