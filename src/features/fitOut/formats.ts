/** How the views of a project write the server's figures and codes. */
import { textOf, toThousands, type Row } from '@/logic/values'

export const yuan = (column: string) => (row: Row) => `${toThousands(row[column])}元`
export const rate = (column: string) => (row: Row) => `${textOf(row[column])}%`
export const coded = (column: string, captions: Record<string, string>) => (row: Row) => captions[row[column]]

export const projectLevels: Record<string, string> = { ZB: '一级', JZ: '二级', PT: '三级' }
export const contractingTypes: Record<string, string> = { Z: '自有', F: '分包' }
