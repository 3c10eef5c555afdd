/** What users read for the ids that the records of many modules hold; "" for an unknown one. */
import type { Application, Row } from './app'
import { idsOf } from './rows'

const nameIn = (table: string, key: string, column: string) => (app: Application, id: unknown) => app.name(table, key, id, column)

export const companyName = nameIn('KJDW', 'KJDW_KJDWID', 'KJDW_JC')
export const departmentName = nameIn('BM', 'BM_BMID', 'BM_MC')
export const companyOfDepartment = nameIn('BM', 'BM_BMID', 'BM_KJDWID')
export const userName = nameIn('USERS', 'USRID', 'USRNAME')
export const customerName = nameIn('KH', 'KH_KHID', 'KH_MC')
export const regionName = nameIn('KHDQ', 'KHDQ_DQID', 'KHDQ_DQMC')
export const communityName = nameIn('U_XQWH', 'U_XQWH_ID', 'U_XQWH_MC')
export const referrerName = nameIn('U_SJSWH', 'U_SJSWH_HYH', 'U_SJSWH_SJSMC')
export const supplierName = nameIn('GYS', 'GYS_GYSID', 'GYS_MC')
export const brandName = nameIn('U_PPWH', 'U_PPWH_ID', 'U_PPWH_NAME')
export const systemName = nameIn('U_GCXTFL', 'U_GCXTFL_ID', 'U_GCXTFL_NAME')
export const houseTypeName = nameIn('U_FWHX', 'U_FWHX_ID', 'U_FWHX_NAME')
export const campaignName = nameIn('U_SCHDSQ', 'U_SCHDSQ_HDBM', 'U_SCHDSQ_HDMC')
export const businessTypeName = nameIn('U_YWLXWH', 'U_YWLXWH_ID', 'U_YWLXWH_MC')
export const warehouseName = nameIn('CK', 'CK_CKID', 'CK_MC')
export const sourceName = nameIn('U_XXLY', 'U_XXLY_ID', 'U_XXLY_MC')
export const gradeName = nameIn('KHDJ', 'KHDJ_ID', 'KHDJ_MC')
export const taskTypeName = nameIn('U_RWLX', 'U_RWLX_ID', 'U_RWLX_NAME')
export const paymentTypeName = nameIn('SFLX', 'SFLX_SFLX', 'SFLX_MC')
export const paymentKindName = nameIn('CGFKLX', 'CGFKLX_FKLXID', 'CGFKLX_FKLXMC')
export const accountName = nameIn('XM', 'XM_XMID', 'XM_MC')
export const receiptKindName = nameIn('XSSKLX', 'XSSKLX_SKLXID', 'XSSKLX_SKLXMC')

/** The names behind a comma list of ids. */
export const namesOf = (app: Application, name: typeof userName, ids: unknown) =>
  idsOf(ids)
    .map((id) => name(app, id))
    .join(',')
/** Names for people to read; an id without a name stands for itself. */
export const userNames = (app: Application, ids: string[]) => ids.map((id) => userName(app, id) || id).join(',')

/** A new document starts in its writer's company, and often in their department. */
export const ownCompany = (app: Application, { KJDW }: Row) => ({ KJDWID: KJDW, KJDWJC: companyName(app, KJDW) })
export const ownDepartment = (app: Application, { BM }: Row) => ({ BMID: BM, BMMC: departmentName(app, BM) })
