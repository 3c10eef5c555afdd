/** What users read for the ids that the records of many modules hold; "" for an unknown one. */
import type { Application } from './app'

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
export const accountName = nameIn('XM', 'XM_XMID', 'XM_MC')
export const receiptKindName = nameIn('XSSKLX', 'XSSKLX_SKLXID', 'XSSKLX_SKLXMC')

/** Names for people to read; an id without a name stands for itself. */
export const userNames = (app: Application, ids: string[]) => ids.map((id) => userName(app, id) || id).join(',')
