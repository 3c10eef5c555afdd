/** The menu tree: groups of the home grid, their modules, and folders. Each server module adds its own entries. */
import type { Application, Row } from './app'

const top = 410000000
const groups = ['销售管理', '工程服务', '库存采购', '财务管理', '办公协同'] as const
type MenuGroup = (typeof groups)[number]

interface Entry {
  name: string
  url: string
  icon: string
  /** Roles that have the module; everyone but guests without this. */
  roles?: string[]
  flag?: string
  /** The folder that holds the entry in place of the group. */
  folder?: string
}

const id = (index: number) => top + index + 1
const folderId = (name: string) => id(100 + [...name].reduce((sum, letter) => sum + letter.charCodeAt(0), 0))

export function addMenu(app: Application, group: MenuGroup, ...entries: Entry[]) {
  const menu = app.table('MENU')
  for (const { name, url, icon, roles = [], flag = '', folder } of entries) {
    const parent = folder ? folderId(folder) : id(groups.indexOf(group))
    if (folder && !menu.some((row) => row.ORMDID === parent))
      menu.push({
        ORMDID: parent,
        OMFATHERID: id(groups.indexOf(group)),
        AMNAME: folder,
        AMTYPE: 'C',
        MDURL: 'main-list',
        MDICO: 'folder.svg',
        OQ00000348: '',
        ROLES: [],
      })
    menu.push({
      ORMDID: id(1000 + menu.length),
      OMFATHERID: parent,
      AMNAME: name,
      AMTYPE: 'M',
      MDURL: url,
      MDICO: icon,
      OQ00000348: flag,
      ROLES: roles,
    })
  }
}

export function menuOf(app: Application, user: Row): Row[] {
  if (user.ROLEID === 'SXS') return []
  const rows = app.table('MENU').filter(({ ROLES }) => !ROLES.length || ROLES.includes(user.ROLEID))
  const used = groups.flatMap((name, index) =>
    rows.some((row) => row.OMFATHERID === id(index))
      ? [{ ORMDID: id(index), OMFATHERID: top, AMNAME: name, AMTYPE: 'C', MDURL: '', MDICO: '', OQ00000348: '' }]
      : [],
  )
  return [...used, ...rows.map(({ ROLES: _, ...row }) => row)]
}
