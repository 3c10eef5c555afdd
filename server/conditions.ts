/**
 * Reads the conditions that clients send; none is ever run. A condition is
 * - the JSON text of columns and their values, with "@@forin" behind a column for a comma list, or
 * - a text of tests joined by AND, OR and brackets. A test is a fixed text, or a column or
 *   ISNULL(column,'x') followed by = <> != < <= > >= 'x', [NOT] IN ('x','y'), [NOT] LIKE 'x%' or IS [NOT] NULL.
 */
import type { Row } from './app'
import { refuse } from './protocol'

type Test = (row: Row) => boolean

/** A text beyond the grammar that clients are known to send, whole or as one test among others. */
export interface FixedCondition {
  /** With "?" in place of each quoted value that varies. Blanks and the case of words don't count. */
  text: string
  /** `values` are what stood for the "?", in order. */
  fits: (row: Row, values: string[], user: Row) => boolean
}
/** What the reader must know of a table and of who asks. */
export interface Scope {
  user: Row
  fixed: FixedCondition[]
  mustBeOpen: (column: string) => void
  /** The companies that an id list or a permission code stands for; undefined for no limit. */
  companies: (value: string) => string[] | undefined
  invalid: () => never
}

const textOf = (value: unknown) => String(value ?? '').trim()

/** For operations that put the text behind a condition of their own: it has to begin with AND. */
export function appended(condition: unknown) {
  const text = textOf(condition)
  return !text || text.startsWith('{') ? text : (/^AND\b(.+)/is.exec(text)?.[1] ?? refuse('查询条件无效！'))
}

export function readCondition(condition: unknown, scope: Scope): Test {
  if (typeof (condition ?? '') !== 'string') scope.invalid()
  const text = textOf(condition)
  if (!text) return () => true
  return text.startsWith('{') ? readColumns(text, scope) : readText(text, scope)
}

function readColumns(text: string, scope: Scope): Test {
  let columns: Row
  try {
    columns = JSON.parse(text)
  } catch {
    scope.invalid()
  }
  const tests = Object.entries(columns).map(([member, value]): Test => {
    if (typeof value !== 'string' && typeof value !== 'number') scope.invalid()
    const column = member.replace(/@@forin$/, '')
    scope.mustBeOpen(column)
    const wanted = textOf(value)
    const allowed = column !== member ? wanted.split(',') : column.endsWith('KJDWID') ? scope.companies(wanted) : [wanted]
    return (row) => allowed?.includes(textOf(row[column])) ?? true
  })
  return (row) => tests.every((test) => test(row))
}

const tokensOf = (text: string): string[] => text.match(/'(?:[^']|'')*'|\w+|<>|[<>!]=|\S/g) ?? []
const isQuoted = (token = '') => token.length > 1 && token.startsWith("'")
const unquoted = (token: string) => token.slice(1, -1).replaceAll("''", "'")
const same = (token = '', wanted: string) => (isQuoted(wanted) ? token === wanted : token.toUpperCase() === wanted.toUpperCase())

/** Numbers by size; dates and other texts by their characters. */
const order = (a: string, b: string) => (a && b && !isNaN(+a - +b) ? +a - +b : a < b ? -1 : Number(a > b))
const comparisons = new Map<string, (a: string, b: string) => boolean>([
  ['=', (a, b) => a === b],
  ['<>', (a, b) => a !== b],
  ['!=', (a, b) => a !== b],
  ['<', (a, b) => order(a, b) < 0],
  ['<=', (a, b) => order(a, b) <= 0],
  ['>', (a, b) => order(a, b) > 0],
  ['>=', (a, b) => order(a, b) >= 0],
])

/** Follows all places that the pattern can have reached; as a regular expression, a client's pattern could run for ever. */
function like(text: string, pattern: string) {
  const letters = [...text.toLowerCase()]
  let reached = [true, ...letters.map(() => false)]
  for (const [sign, escaped] of pattern.toLowerCase().matchAll(/\[(.)\]|./gsu)) {
    const first = reached.indexOf(true)
    if (first < 0) return false
    reached = reached.map((_, at, before) =>
      sign === '%' ? at >= first : at > 0 && before[at - 1] && (sign === '_' || letters[at - 1] === (escaped ?? sign)),
    )
  }
  return reached[letters.length]
}

function readText(text: string, scope: Scope): Test {
  const tokens = tokensOf(text)
  let at = 0
  const take = (wanted: string) => same(tokens[at], wanted) && ++at > 0
  const need = (wanted: string) => take(wanted) || scope.invalid()
  const value = () => (isQuoted(tokens[at]) ? unquoted(tokens[at++]) : scope.invalid())
  function several<T>(read: () => T, between: string) {
    const items = [read()]
    while (take(between)) items.push(read())
    return items
  }
  function inBrackets<T>(read: () => T) {
    need('(')
    const inner = read()
    need(')')
    return inner
  }

  function alternatives(): Test {
    const groups = several(() => several(test, 'AND'), 'OR')
    return (row) => groups.some((group) => group.every((fits) => fits(row)))
  }
  function test(): Test {
    const known = fixed()
    if (known) return known
    if (tokens[at] === '(') return inBrackets(alternatives)
    const [name, fallback] = take('ISNULL') ? inBrackets(() => [column(), (need(','), value())]) : [column()]
    const fits = demand()
    return (row) => fits(textOf(row[name] ?? fallback))
  }
  function fixed(): Test | undefined {
    for (const { text, fits } of scope.fixed) {
      const pattern = tokensOf(text)
      const sent = tokens.slice(at, at + pattern.length)
      if (!pattern.every((wanted, index) => (wanted === '?' ? isQuoted(sent[index]) : same(sent[index], wanted)))) continue
      at += pattern.length
      const values = sent.filter((_, index) => pattern[index] === '?').map(unquoted)
      return (row) => fits(row, values, scope.user)
    }
  }
  function column() {
    const name = tokens[at++] ?? ''
    if (!/^[a-z]/i.test(name)) scope.invalid()
    scope.mustBeOpen(name)
    return name
  }
  /** What is asked of a column. The demo's tables keep a missing value as an empty text. */
  function demand(): (stored: string) => boolean {
    const compare = comparisons.get(tokens[at])
    if (compare) {
      at++
      const wanted = value()
      return (stored) => compare(stored, wanted)
    }
    const isNull = take('IS')
    const not = take('NOT')
    if (isNull) return need('NULL') && ((stored) => (stored === '') !== not)
    if (take('LIKE')) {
      const pattern = value()
      return (stored) => like(stored, pattern) !== not
    }
    need('IN')
    const list = inBrackets(() => several(value, ','))
    return (stored) => list.includes(stored) !== not
  }

  const whole = alternatives()
  return at === tokens.length ? whole : scope.invalid()
}
