/** How the car pages show a record's members, as values of facts. */
import { textOf, toThousands, yesNo, type Row } from '@/logic/values'

export const amount = (member: string) => (row: Row) => toThousands(row[member])
export const flag = (member: string) => (row: Row) => yesNo(row[member])
/** A code by its name; an unknown one stands for itself. */
export const named = (member: string, names: Record<string, string>) => (row: Row) => names[row[member]] ?? textOf(row[member])
