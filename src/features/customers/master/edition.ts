/** The customer master comes in two editions; this is all that differs between them. */
export interface Edition {
  listTitle: string
  viewTitle: string
  /** Its pages. */
  rows: string
  conditions: string
  view: string
  editor: string
  /** `WHERE` of the customers that may be referrers. */
  referrers?: string
  /** An edited customer's source still decides who can be the referrer; otherwise only brokers can. */
  keepsSourceKind?: boolean
}

export const standard: Edition = {
  listTitle: '客户列表',
  viewTitle: '客户详情',
  rows: 'html/SO/SO_KHWH/khlist_sub',
  conditions: 'html/SO/SO_KHWH/khlist_gdtj',
  view: 'html/SO/SO_KHWH/khview-father',
  editor: 'html/SO/SO_KHWH/KHWH',
}

export const damek: Edition = {
  listTitle: '客户报备列表',
  viewTitle: '客户报备详情',
  rows: 'html/CC/CC_KHBBDAMEK/khbblist_sub',
  conditions: 'html/CC/CC_KHBBDAMEK/khbblist_gdtj',
  view: 'html/CC/CC_KHBBDAMEK/khbbview',
  editor: 'html/CC/CC_KHBBDAMEK/khbbedit',
  referrers:
    "(EXISTS (SELECT 1 FROM SO WHERE SO_KHID = KH_KHID AND SO_KJDWID = KH_KJDWID AND U_SO_XTXX IN ('1010','1020') AND SO_ZT = 'F') OR KH_XXLY = '9999')",
  keepsSourceKind: true,
}
