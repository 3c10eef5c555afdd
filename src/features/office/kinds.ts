/** Bulletins and general approvals are written, viewed and listed alike. */
import { textOf, type Row } from '@/logic/values'
import { usePage, type Fact } from '@/kit'

export const bulletin = {
  table: 'DZGG',
  /** The key's column, and its name in requests, extras and events. */
  key: 'DZGG_GGBH',
  id: 'GGID',
  pictures: 'DZGG_TPLJ',
  workflow: 'GG_GGFB',
  view: 'OA_GETDZGGVIEW',
  viewMembers: { VIEWTYPE: 'GGFB' } as Row,
  save: 'SAVEDZGG',
  remove: 'OA_DELETEDZGG',
  /** The pages of view and editor. */
  viewer: 'html/oa/ggfbview',
  editor: 'html/oa/ggfbedit',
}
export type OfficeKind = typeof bulletin

export const approval: OfficeKind = {
  table: 'TYSP',
  key: 'TYSP_ID',
  id: 'SPID',
  pictures: 'TYSP_IMAGE',
  workflow: 'SP_TYSP',
  view: 'OA_GETTYSPVIEW',
  viewMembers: {},
  save: 'SAVETYSP',
  remove: 'OA_DELETETYSP',
  viewer: 'html/oa/tyspview',
  editor: 'html/oa/tyspedit',
}

/** Opens a row's view. */
export function useOfficeRows({ table, key, id, viewer }: OfficeKind) {
  const page = usePage()
  return (row: Row) => page.open(viewer, { [id]: row[key], WFID: row[`${table}_WFID`], WFINST: row[`${table}_WFINST`] })
}

export const headline = (kind: unknown, title: unknown) => `[${textOf(kind)}] ${textOf(title)}`
/** Who did it and when. Blanks that follow each other would be drawn as one. */
export const byLine = (name: unknown, did: string, time: unknown) => `${textOf(name)} ${did} \u00a0${textOf(time)}`

/** A bulletin that names nobody is for everybody. */
export const receivers: Fact[] = [
  ['接收部门', ({ JSBMMC, JSRYMC }) => textOf(JSBMMC, textOf(JSRYMC) ? '无' : '所有部门')],
  ['接收人员', ({ JSBMMC, JSRYMC }) => textOf(JSRYMC, textOf(JSBMMC) ? '无' : '所有人')],
]

/** The one extension of an approval type that a phone can fill. */
export const orderCaption = '订单编号'
