/** What the server keeps in memory: tables, parameters and series of numbers. */
import type { Row } from './protocol'

/** Clients name what is looked up, so nothing may be inherited: "constructor" is no operation. */
export const dictionary = <Value>(): Record<string, Value> => Object.create(null)

export class Tables {
  /** Server parameters by id, or by "id@role" for one role. */
  readonly parameters = dictionary<string>()
  private readonly tables = dictionary<Row[]>()
  private readonly lateSeeds = dictionary<() => Row[]>()
  private readonly counters = dictionary<number>()
  private readonly defined = new Set<string>()

  /** Whatever modules define has one owner; a second would silently undo the first. */
  once(kind: string, name: string) {
    if (this.defined.has(`${kind} ${name}`)) throw new Error(`${kind} ${name} is defined twice`)
    this.defined.add(`${kind} ${name}`)
  }
  /** Gives a table its first rows, which only its owner does. */
  seed(name: string, rows: Row[] = []) {
    this.once('table', name)
    this.table(name).push(...rows)
    return this.table(name)
  }
  /** As `seed`, for a large table: its rows are made when it is first read. */
  seedLater(name: string, rows: () => Row[]) {
    this.once('table', name)
    this.lateSeeds[name] = rows
  }
  /** Adds demo rows to a table that is seeded already. */
  addRows(name: string, rows: Row[]) {
    if (!this.defined.has(`table ${name}`)) throw new Error(`table ${name} is not seeded yet: name its module in "needs"`)
    this.table(name).push(...rows)
  }
  setParameters(values: Record<string, string>) {
    for (const id of Object.keys(values)) this.once('parameter', id)
    Object.assign(this.parameters, values)
  }

  /** The rows of a table, to read and to change. */
  table(name: string): Row[] {
    return (this.tables[name] ??= this.lateSeeds[name]?.() ?? [])
  }
  find(table: string, key: string, value: unknown): Row | undefined {
    return this.table(table).find((row) => String(row[key]) === String(value))
  }
  /** Takes these rows out of a table. */
  remove(table: string, ...rows: Row[]) {
    const stored = this.table(table)
    for (const row of rows) if (stored.includes(row)) stored.splice(stored.indexOf(row), 1)
  }
  /** A user who is known to exist. */
  user(id: string): Row {
    return this.find('USERS', 'USRID', id)!
  }
  /** The rows of all tables. One that is made when it is first read has none until then. */
  allRows(): Row[] {
    return Object.values(this.tables).flat()
  }
  /** What a table calls an id, "" when it doesn't know it. */
  name(table: string, key: string, value: unknown, column: string): string {
    return this.find(table, key, value)?.[column] ?? ''
  }
  /** A parameter as it holds for the user, "" when nobody has set it. */
  parameter(id: string, { ROLEID }: Row) {
    return this.parameters[`${id}@${ROLEID}`] ?? this.parameters[id] ?? ''
  }
  /** The next number of a series, with leading zeros to so many digits. */
  next(series: string, digits = 1) {
    this.counters[series] = (this.counters[series] ?? 0) + 1
    return String(this.counters[series]).padStart(digits, '0')
  }
}
