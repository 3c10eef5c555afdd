/** The tables as far as clients may ask them with conditions and look-ups of their own. */
import { appended, readCondition, type FixedCondition } from './conditions'
import { refuse, type Caller, type Row } from './protocol'
import { dictionary, Tables } from './tables'

export class OpenTables extends Tables {
  /** Permission codes that stand for the ids that a user may use. */
  readonly permissions = dictionary<(user: Row) => string[]>()
  private readonly openColumns = dictionary<string[]>()
  private readonly openRows = dictionary<(row: Row, caller: Caller) => boolean>()
  private readonly fixed = dictionary<FixedCondition[]>()
  private readonly expressions = dictionary<Record<string, string>>()

  /** Opens columns of a table to look-ups and conditions that clients send; the generic look-up gives only the rows that `mayRead` lets through. */
  open(table: string, columns: string, mayRead?: (row: Row, caller: Caller) => boolean) {
    if (mayRead) this.openRows[table] = mayRead
    this.openColumns[table] = [...(this.openColumns[table] ?? []), ...columns.split(/[\s,]+/)]
  }
  /** Opens columns that look-ups ask for by an expression; the table holds its results. */
  openAs(table: string, expressions: Record<string, string>) {
    this.open(table, Object.keys(expressions).join(' '))
    this.expressions[table] = { ...this.expressions[table], ...expressions }
  }
  /** Makes longer condition texts on a table known, each under a name that says what it keeps. */
  fixedConditions(table: string, conditions: Record<string, FixedCondition>) {
    for (const name of Object.keys(conditions)) this.once('condition', `${table}.${name}`)
    this.fixed[table] = [...(this.fixed[table] ?? []), ...Object.values(conditions)]
  }
  /** The ids that a client's text stands for; undefined when it asks for no limit. */
  permitted(value: unknown, user: Row): string[] | undefined {
    const text = String(value ?? '')
    return text === '' ? undefined : (this.permissions[text]?.(user) ?? text.split(','))
  }
  /** Rows that fit a client's condition: open columns only, compared as values. */
  where(table: string, condition: unknown, user: Row, rows = this.table(table)) {
    const fits = readCondition(condition, {
      user,
      fixed: this.fixed[table] ?? [],
      mustBeOpen: (column) => this.mustBeOpen(table, column),
      companies: (value) => this.permitted(value, user),
      invalid: () => refuse('查询条件无效！'),
    })
    return rows.filter(fits)
  }
  private mustBeOpen(table: string, column: string) {
    if (!this.openColumns[table]?.includes(column)) refuse(`不允许查询 ${column}！`)
  }
  /** The generic look-up: "COLUMN as NAME, ..." of an open table, in the wanted order. */
  lookup({ TABLENAME, FIELDNAME, WHERE, ORDER }: Row, caller: Caller): Row[] {
    const items = (list: unknown) =>
      String(list ?? '')
        .split(',')
        .map((item) => item.trim())
        .filter(Boolean)
    const known = Object.entries(this.expressions[TABLENAME] ?? {})
    const named = known.reduce((list, [column, expression]) => list.replace(expression, column), String(FIELDNAME ?? ''))
    const fields = items(named).map((field) => field.split(/\sas\s/i).map((name) => name.trim()))
    const order = items(ORDER)
    // No page asks for so many; a row of a million columns would keep everybody waiting.
    if (fields.length + order.length > 100) refuse('查询的列过多！')
    for (const column of [...fields.map(([name]) => name), ...order]) this.mustBeOpen(TABLENAME, column)
    return this.where(TABLENAME, appended(WHERE), caller.user)
      .filter((row) => this.openRows[TABLENAME]?.(row, caller) ?? true)
      .toSorted((a, b) => order.reduce((result, column) => result || String(a[column]).localeCompare(String(b[column]), 'zh'), 0))
      .map((row) => Object.fromEntries(fields.map(([name, alias = name]) => [alias, row[name] ?? ''])))
  }
}
