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

/** Groups and folders are of the type "C", modules "M". */
const menuRow = (members: Row): Row => ({ AMTYPE: 'C', MDURL: '', MDICO: '', OQ00000348: '', ...members })

export function addMenu(app: Application, group: MenuGroup, ...entries: Entry[]) {
  const menu = app.table('MENU')
  for (const { name, url, icon, roles = [], flag = '', folder } of entries) {
    const groupId = id(groups.indexOf(group))
    const parent = folder ? folderId(folder) : groupId
    if (folder && !menu.some(({ ORMDID }) => ORMDID === parent))
      menu.push(menuRow({ ORMDID: parent, OMFATHERID: groupId, AMNAME: folder, MDURL: 'main-list', MDICO: 'folder.svg', ROLES: [] }))
    const own = { AMNAME: name, AMTYPE: 'M', MDURL: url, MDICO: icon, OQ00000348: flag, ROLES: roles }
    menu.push(menuRow({ ORMDID: id(1000 + menu.length), OMFATHERID: parent, ...own }))
  }
}

export function menuOf(app: Application, user: Row): Row[] {
  if (user.ROLEID === 'SXS') return []
  const rows = app.table('MENU').filter(({ ROLES }) => !ROLES.length || ROLES.includes(user.ROLEID))
  const all = groups.map((name, index) => menuRow({ ORMDID: id(index), OMFATHERID: top, AMNAME: name }))
  const used = all.filter(({ ORMDID }) => rows.some(({ OMFATHERID }) => OMFATHERID === ORMDID))
  return [...used, ...rows.map(({ ROLES: _, ...row }) => row)]
}
