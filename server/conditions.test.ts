/*
 * Runs conditions as the user SALES against a table of three rows and compares the IDs found,
 * joined in one text; a condition outside the grammar or on a closed column has to throw instead.
 * The application and its table are set up once and shared by the tests, which only read them.
 */
import { expect, test } from 'vitest'
import { appended } from './conditions'
import { createApplication } from './create'

const app = createApplication()
const user = app.user('SALES')
// Sizes 9 and 10 tell order by number from order by text. Row c has no FLAG at all, where b has an
// empty one.
app.seed('T', [
  { ID: 'a', NAME: "O'Neil 5%", FLAG: 'Y', SIZE: 9, T_KJDWID: '01', SECRET: 'x' },
  { ID: 'b', NAME: '甲,乙', FLAG: '', SIZE: 10, T_KJDWID: '02', SECRET: 'SALES' },
  { ID: 'c', NAME: 'neil 50', SIZE: 11, T_KJDWID: '04' },
])
// SECRET is left out, so conditions may not name it, though the fixed condition below reads it.
app.open('T', 'ID NAME FLAG SIZE T_KJDWID')
app.fixedConditions('T', {
  shared: {
    text: "EXISTS (SELECT 1 FROM S WHERE S.ID = T.ID AND KIND = 'K' AND OWNER = ?)",
    fits: (row, [owner]) => row.SECRET === owner,
  },
})
const found = (condition: unknown) =>
  app
    .where('T', condition, user)
    .map(({ ID }) => ID)
    .join('')

// ISNULL falls back to 'Y' for c, which lacks FLAG, but not for the empty text of b, hence "ac".
// In "NAME = ''' OR ID <> '''" the doubled quotes make everything after the = one value, which no
// row has.
test.each([
  ['', 'abc'],
  ['{"NAME":"甲,乙","SIZE":10}', 'b'],
  ['{"ID":"a,b"}', ''],
  ['{"ID@@forin":"a,c"}', 'ac'],
  ['{"FLAG":""}', 'bc'],
  ['{"T_KJDWID":""}', 'abc'],
  ['{"T_KJDWID":"02,04"}', 'bc'],
  ['{"T_KJDWID":"ZWTU026"}', 'ab'],
  ["ISNULL(FLAG,'') <> 'Y'", 'bc'],
  ["isnull(FLAG,'Y')='Y'", 'ac'],
  [" FLAG <> 'Y' AND ID = 'b' ", 'b'],
  ["ID = 'a' OR ID = 'b' AND FLAG IS NULL", 'ab'],
  ["(ID = 'a' OR ID = 'b') AND FLAG IS NOT NULL", 'a'],
  ["ID IN ('a','b') AND ID NOT IN ('a')", 'b'],
  ["SIZE >= '10'", 'bc'],
  ["NAME = 'O''Neil 5%'", 'a'],
  ["NAME = ''' OR ID <> '''", ''],
  ["NAME LIKE '%neil 5_'", 'ac'],
  ["NAME LIKE '%5[%]%'", 'a'],
  ["NAME NOT LIKE 'neil%'", 'ab'],
  ["ID = 'c' OR exists(select 1 from S where S.ID=T.ID and KIND='K' and OWNER='SALES')", 'bc'],
])('%s finds "%s"', (condition, ids) => expect(found(condition)).toBe(ids))

// The EXISTS text fits only with its own 'K' and a quoted owner; otherwise EXISTS is read as a
// column, which isn't open.
test.each([
  "SECRET = 'x'",
  '{"SECRET@@forin":"x"}',
  '{"FLAG":{"not":"Y"}}',
  '{"FLAG":',
  { FLAG: 'Y' },
  'AND',
  '1 = 1',
  'ID = NAME',
  "ID = 'a",
  "(ID = 'a'",
  "ID = 'a' --",
  "ID = 'a'; DELETE FROM T",
  'ID IN (SELECT ID FROM T)',
  "EXISTS (SELECT 1 FROM S WHERE S.ID = T.ID AND KIND = 'L' AND OWNER = 'x')",
  "EXISTS (SELECT 1 FROM S WHERE S.ID = T.ID AND KIND = 'K' AND OWNER = OWNER)",
])('%s is refused', (condition) => expect(() => found(condition)).toThrow(/查询条件无效|不允许查询/))

test('an operation takes its texts with "AND" or without, not both', () => {
  expect(found(appended(" and ID = 'a'"))).toBe('a')
  for (const text of ["ID = 'a'", 'AND', "ANDY = 'a'"]) expect(() => appended(text)).toThrow('查询条件无效')
  // Without appended(), AND stands where a column is due.
  expect(() => found("AND ID = 'a'")).toThrow('不允许查询 AND')
})

test.each([
  ['a name of blanks', `ID${' '.repeat(300_000)}x`],
  ['countless columns', 'ID,'.repeat(300_000)],
])('a look-up of %s is refused at once', { timeout: 10_000 }, (_, FIELDNAME) => {
  expect(() => app.lookup({ TABLENAME: 'T', FIELDNAME }, { user, clientId: '', files: [] })).toThrow(/不允许查询|查询的列过多/)
})
