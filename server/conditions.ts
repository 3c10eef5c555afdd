/** Conditions that clients send: columns with wanted values, never query text. */
import type { Row } from './app'

export type Wanted = string | number | { not: string } | { in: string[] } | { notIn: string[] } | { like: string }
export type Condition = Record<string, Wanted>

/** A plain value is one id, a comma list of ids, or a permission code that `expand` turns into ids; "" means no condition. */
export function matches(row: Row, condition: Condition, expand: (value: unknown) => string[] | undefined) {
  return Object.entries(condition).every(([column, wanted]) => {
    const value = String(row[column] ?? '').trim()
    if (wanted === null || typeof wanted !== 'object') return expand(wanted)?.includes(value) ?? true
    if ('not' in wanted) return value !== wanted.not
    if ('like' in wanted) return value.includes(wanted.like)
    if ('notIn' in wanted) return !wanted.notIn.includes(value)
    return wanted.in.includes(value)
  })
}
