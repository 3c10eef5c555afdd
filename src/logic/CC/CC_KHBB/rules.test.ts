/*
 * Tables of cases pin down who may change, move or take over a registration, and what is written
 * when two of them clash. Time comes in as plain hours, days or a fixed `now`, so no result hangs
 * on the day of the run. Limits are tried on both sides, and the JSON texts are parsed back before
 * their members are compared.
 */
import { expect, test } from 'vitest'
import { closedControls, dispatched, gradesOffered, mayMove } from './access'
import { decideClash, GETBDO2, GETBDOZD } from './clash'
import { typedBuilding, typedRoom } from './khbb'

/**
 * The order counts: the edit cases filter this list and compare the names left over as one joined
 * text.
 */
const controls =
  `TZRYID TZBMID FL MC MOBILE TEL TEL2 WX XQ DQ NO UNIT ROOM FWLX HX XTXX YXHD XXLY XXLYSM TDR TZKHDJ KHDJ DDYX PDLX FBID TXYID BMID YXJE
  YJQYRQ BZ`.split(/\s+/)
const situation = { RYSX: 'TZ', editing: false, onePerson: false, hours: 0 }
/**
 * A case names only what differs from `situation`; its settings come last, so it can also override
 * the "Y" of `OQ00000638`.
 */
const closed = (changes: object, settings = {}) => closedControls({ ...situation, ...changes }, { OQ00000638: 'Y', ...settings })
const edit = 'DQ XQ NO UNIT ROOM FWLX PDLX FBID TZRYID TZBMID TXYID BMID'

test.each([
  [{ RYSX: 'KF' }, {}, 'KHDJ'],
  [{ RYSX: 'CJ', onePerson: true }, {}, 'TZRYID TZBMID TXYID BMID FBID TZKHDJ'],
  [{ RYSX: '' }, {}, 'TXYID BMID KHDJ'],
  [{ RYSX: 'KF' }, { OQ00000638: '' }, 'KHDJ TZRYID'],
  [{ RYSX: 'CJ', editing: true }, {}, `${edit} TZKHDJ`],
  [{ editing: true, hours: 24 }, { OQ00000687: '24' }, `${edit} KHDJ`],
  [{ RYSX: 'CJ', editing: true, hours: 99 }, { OQ00000696: 'Y', OQ00000687: '1', OQ00000638: 'N' }, 'DQ XQ NO UNIT ROOM'],
])('%o under %o closes %s', (changes, settings, names) => expect(closed(changes, settings)).toEqual(new Set(names.split(' '))))

// These list what stays open, not what closes. At a limit of 24, 24.1 hours is already too late,
// while the table above still has 24 in time.
test.each([
  [{ hours: 24.1 }, { OQ00000687: '24' }, 'MC MOBILE TEL TEL2 WX TZKHDJ BZ'],
  [{ RYSX: 'CJ', onePerson: true }, {}, 'XXLY TDR KHDJ BZ'],
  [{ RYSX: 'CJ', onePerson: true, hours: 1 }, { OQ00000687: 'x' }, 'KHDJ BZ'],
])('an edit by %o under %o leaves only %s', (changes, settings, names) =>
  expect(controls.filter((name) => !closed({ editing: true, ...changes }, settings).has(name)).join(' ')).toBe(names),
)

// `toEqual` keeps false and undefined apart, so `pickable` has three outcomes, though a missing
// member would pass for undefined.
test.each([
  ['CJ', '1', true, undefined],
  ['TZ', '1', false, true],
  ['KF', '2', false, false],
  ['KF', '3', true, false],
  ['TZ', '3', false, false],
  ['TZ', '9', false, undefined],
])('%s choosing dispatch mode %s', (RYSX, mode, self, pickable) => expect(dispatched(RYSX, mode)).toEqual({ self, pickable }))

test.each([
  ['C', 30, 'ABCD'],
  ['C', 30.1, 'ACD'],
  ['B', 99, 'ABCD'],
  ['', 0, ''],
])('grade %s after %d days may become %s', (grade, days, offered) => expect(gradesOffered(grade, days, 30).join('')).toBe(offered))

// Unlike the closing of controls, moving tolerates a begun hour: under a limit of 24, 24.9 hours
// still passes and 25 does not.
test.each([
  [{ RYSX: 'TZ' }, 24.9, { OQ00000687: '24' }, true],
  [{ RYSX: 'TZ' }, 25, { OQ00000687: '24' }, false],
  [{ KH_TZRYID: 'me' }, 999, { OQ00000687: 'x' }, true],
  [{ RYSX: 'CJ' }, 0, {}, false],
  [{}, 999, { OQ00000687: '0', OQ00000696: 'Y' }, true],
  [{ KH_KHDJ: 'D', KH_TZKHDJ: 'D' }, 0, { OQ00000696: 'Y' }, false],
])('moving %o after %d hours under %o', (head, hours, settings, may) => expect(mayMove(head, 'me', hours, settings)).toBe(may))

const refusal = '该客户的地址已报备过!'
const [toCloser, toOthers] = ['设置为A类,跟进拓展[甲]', '设置为A类,跟进成交[乙]']
test.each([
  ['CJ', true, { KH_KHDJ: 'C' }, { refusal }],
  ['CJ', false, { KH_KHDJ: 'B', KH_TZKHDJ: 'D' }, { refusal }],
  ['CJ', false, { KH_KHDJ: 'D', VFHTHTRQ: '2026-03-09' }, { offer: toCloser }],
  ['CJ', false, { KH_TZKHDJ: 'C' }, { refusal: '撞单客户等级不合法！' }],
  ['TZ', false, { KH_TZKHDJ: 'A', KH_KHDJ: 'D' }, { refusal }],
  ['KF', false, { KH_TZKHDJ: 'C' }, { offer: toOthers }],
  ['', false, { KH_TZKHDJ: 'D', VFHTHTRQ: '2026-03-03' }, { offer: toOthers }],
  ['KF', false, { KH_TZKHDJ: 'D', VFHTHTRQ: '2026-03-04' }, { offer: toOthers, refusal }],
  ['KF', false, { KH_TZKHDJ: 'D', VFHTHTRQ: '待定' }, { offer: toOthers, refusal }],
])('a clash of %s (editing: %s) with %o', (RYSX, editing, holder, outcome) => {
  // Months count from 0, so this is noon on 10 March. A contract of 3 March is 7.5 days old and
  // meets the 7 days set below; one of 4 March is 6.5 days old and adds the refusal. "待定" parses
  // to no time and counts as 0 hours, whereas a missing date counts from 1970 and passes.
  const now = new Date(2026, 2, 10, 12).getTime()
  expect(decideClash({ TZRYMC: '甲', KH_TXY: '乙', ...holder }, { RYSX, editing, now }, { OQ00000640: '7' })).toEqual(outcome)
})

test.each([
  ['CJ', 'other', { TXYID: 'c', KHDJ: 'A', CJZDBZ: 'Y', TZRYID: 'other', TZKHDJ: 'D', TZZDBZ: '' }],
  ['CJ', 'old', { TXYID: 'c', KHDJ: 'A', TZRYID: 'e', TZKHDJ: 'A', TZZDBZ: '' }],
  ['KF', 'old', { TXYID: 'old', KHDJ: 'C', CJZDBZ: '', TZRYID: 'e', TZKHDJ: 'A', TZZDBZ: 'Y' }],
])('a take-over by %s of what %s has found', (RYSX, KH_TZRYID, sides) => {
  // With `KH_TZRYID` also "old", one person holds both sides, and a "CJ" take-over then replaces
  // the expander too; with "other" that side stays as it was.
  const holder = { KH_MC: '原名', KH_TXYID: 'old', KH_TZRYID, KH_KHDJ: 'C', KH_TZKHDJ: 'D' }
  // The form's `MC` differs on purpose: the holder's name must survive the take-over.
  const [head] = JSON.parse(GETBDOZD(holder, { MC: '新名', TXYID: 'c', TZRYID: 'e' }, RYSX, '7'))
  expect(head).toMatchObject({ ...sides, MC: '原名', ZDBZ: 'Y', VFZDXXID: '7' })
})

test('the record of a clash has every member from the right column, first of the holder, then of the new registration', () => {
  // Every column answers with its own name, so a member filled from the wrong column shows up in
  // the comparison.
  const everyColumnItsName = new Proxy({}, { get: (_, column) => column })
  const [clash] = JSON.parse(GETBDO2(everyColumnItsName, everyColumnItsName))
  expect(Object.entries(clash).map((member) => member.join('='))).toEqual(
    `KHID=KH_KHID KHMC=KH_MC BBZT=N MOBILE=KH_MOBILE TEL=KH_TEL KHDZ=KH_DZ BMID=U_KH_BMID TZBMID=KH_TZBMID TXYID=KH_TXYID TXY=KH_TXY
    TZRYID=KH_TZRYID TZRY=TZRYMC TDRID=KH_TDR KHDJ=KH_KHDJ TZKHDJ=KH_TZKHDJ XXLY=KH_XXLY XXLYSM=KH_XXLYSM KHCJRID=KH_CJRID KHCJR=U_KH_CJR
    KHCJSJ=U_KH_CJSJ PDLX=KH_PDLX KJDWID=KH_KJDWID FBID=KH_FBID ZDKHMC=MC ZDMOBILE=MOBILE ZDTEL=TEL ZDKHDZ=DZ ZDBMID=BMID ZDTZBMID=TZBMID
    ZDTXYID=TXYID ZDTXY=TXY ZDTZRYID=TZRYID ZDTZRY=TZRY ZDTDRID=TDR ZDTDR=TDRMC ZDKHDJ=KHDJ ZDTZKHDJ=TZKHDJ ZDXXLY=XXLY ZDXXLYSM=XXLYSM
    ZDPDLX=PDLX ZDKJDWID=KJDWID ZDFBID=FBID`.split(/\s+/),
  )
})

// The room loses its hyphen before the leading zeros and slashes go; the building loses only the
// leading "0/0" and keeps its hyphen.
test('building and room lose what may not be typed', () => expect([typedRoom('00/1a-2'), typedBuilding('0/012-')]).toEqual(['1a2', '12-']))
