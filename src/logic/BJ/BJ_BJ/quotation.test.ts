/*
 * Checks the arithmetic of a quotation and the requests derived from it, without a server or a
 * page. Most tests build one through `start`, change it with the functions that change lines,
 * areas and quantities, and compare the texts that come out. The others load a quotation from a
 * stored record, so that what was typed or saved earlier can be told from what is worked out anew.
 * Quotations are changed in place, so the order of the steps within a test matters.
 */
import { expect, test } from 'vitest'
import type { Row } from '../../values'
import { chosenSetUp, defaultQuantity, defaultRequest, pickerExtras } from './materials'
import { addLines, addSections, items, newQuotation, removeLines, roomList, savedParts, storedQuotation } from './quotation'
import { setArea, setQuantity, systems, totalOf } from './quotation'

const { airConditioning, floorHeating, radiators } = systems
/**
 * This system has no entry in `climate`, so its rate, demand and host capacity come out as 0.
 */
const freshAir = '201803220005'
const other = '999999990004'
/**
 * The second capacity stays 9 whatever is passed, so a result shows which of the two columns was
 * read.
 */
const unit = (WL_EDZLL: string, SL = '1', JG = '1000.00') => ({ WLID: `W${WL_EDZLL}`, SL, JG, WL_EDZLL, WL_EDZRL: '9' })

function start(BJXTID = airConditioning) {
  // Radiators get "x" as their rate, which counts as 0 watts and gives a demand of 0.00 for any
  // area.
  const quotation = newQuotation(BJXTID, { BJCS_XQLL: '220', BJCS_XQRL_D: '100', BJCS_XQRL_S: 'x' })
  const rows = ['R1', 'R2', ...Object.values(items), other].map((BJPZ_ID) => ({ BJPZ_ID, BJPZ_FJBZ: BJPZ_ID[0] === 'R' ? 'Y' : 'N' }))
  addSections(quotation, rows, 'push')
  const section = (id: string) => quotation.sections.find(({ BJPZID }) => BJPZID === id)!
  const setUp = chosenSetUp({ BJXTID, BJXTMC: '系统', BJPPID1: 'P', BJPPMC1: '甲', BJPPID2: 'Q', BJPPMC2: '乙', CPXLID: 'S' })
  return { quotation, section, setUp, add: (id: string, ...lines: Row[]) => addLines(quotation, section(id), lines) }
}

// Demand is area times watts over 1000, so 25 × 220 / 1000 gives 5.50. An area that is no number
// counts as 0 in the demand and in the total.
test.each([
  [airConditioning, '25', '5.50', '37.50'],
  [airConditioning, '二十', '0.00', '12.50'],
  [floorHeating, '25', '2.50', '37.50'],
  [radiators, '25', '0.00', '37.50'],
  [freshAir, '25', '0.00', '37.50'],
])('in system %s an area of %s demands %s and makes the total area %s', (system, area, demand, total) => {
  const { quotation, section } = start(system)
  setArea(quotation, section('R2'), '12.5')
  setArea(quotation, section('R1'), area)
  expect([section('R1').XQL, quotation.ZMJ]).toEqual([demand, total])
})

test('host demand and ratio follow the lines’ capacities, the amount and the fee their quantities', () => {
  const { quotation, section, add } = start()
  // A function, since the figures must be read again after each change.
  const figures = () => [section(items.host).XQL, quotation.ZBL, totalOf(quotation), defaultQuantity(quotation, section(items.fee))]
  expect(figures()).toEqual(['0', '0.00', '0.00', '0'])
  add('R1', unit('3.6'), unit('10.4', '2'))
  add(items.host, unit('12.5'))
  add(items.materials, unit('99', '3', '1.1'))
  // Rooms have 3.6 + 10.4 = 14, the second line once despite its quantity of 2, and 14 / 12.5 is
  // 1.12. The 99 of the materials enters neither figure. The fee does count quantities: 1 + 2.
  expect(figures()).toEqual(['14.00', '1.12', '4003.30', '3.00'])
  setQuantity(quotation, section('R1').lines[0], '3')
  expect(figures()).toEqual(['14.00', '1.12', '6003.30', '5.00'])
  removeLines(quotation, section('R1'), [section('R1').lines[0]])
  removeLines(quotation, section(items.host), section(items.host).lines)
  // Without an outdoor unit there is nothing to divide by, so the ratio falls back to "0".
  expect(figures()).toEqual(['10.40', '0', '2003.30', '2.00'])

  section(items.host).XQL = '20'
  add('R2', unit(''))
  expect(section(items.host).XQL, 'a line without capacity leaves a typed demand').toBe('20')
})

test.each([
  [airConditioning, 'R1', { KTZL: 'B', PP: 'P', WLZL: '', ISFILTERMJ: 'Y', MJ: '20', ISFILTERZLL: 'V', ZLL: '0', CPXL: 'S' }],
  [airConditioning, items.host, { KTZL: 'A', PP: 'P', ISFILTERMJ: 'N', MJ: '20.00', ISFILTERZLL: 'N', ZLL: '3.6' }],
  [radiators, items.host, { KTZL: 'A', ZLL: '9', XT: radiators }],
  [freshAir, items.host, { ZLL: '0' }],
  [airConditioning, items.fee, { KTZL: '', PP: '', WLZL: '3', MJ: '0', ZLL: '0', ZMJ: '20.00', KHDQID: '31' }],
])('the default in system %s for %s', (system, id, members) => {
  const { quotation, section, setUp, add } = start(system)
  setArea(quotation, section('R1'), '20')
  // The quantity of 2 must not double the capacity: the host is asked for with 3.6, or with 9
  // where the system heats.
  add('R1', unit('3.6', '2'))
  expect(defaultRequest(quotation, section(id), setUp, '31')).toMatchObject(members)
})

test.each([
  [airConditioning, items.materials, { ISQYTC: 'Y', CPXLID: '', BJXTID: '', BJPPID: '' }],
  [freshAir, items.equipment, { ISQYTC: 'Y', CPXLID: '', BJXTID: freshAir, BJPPID: 'P' }],
  [airConditioning, items.host, { KTZL: 'A', BJPPID: 'P', ISFILTERZLL: 'N', ZLL: '3.6', MJ: '0', CPXLID: 'S' }],
  [floorHeating, items.host, { KTZL: 'D,E', BJPPID: 'P,Q', BJPPMC: '甲,乙', ISFILTERZLL: 'V' }],
  [radiators, items.host, { KTZL: 'D', BJPPID: 'P', BJXTID: radiators }],
  [radiators, items.fee, { WLZL: '3', BJXTID: '', ISQYTC: 'N' }],
  [airConditioning, 'R1', { KTZL: 'B', ISFILTERMJ: 'Y', MJ: '20', ISFILTERZLL: 'V', ZLL: '4.40' }],
  [radiators, 'R1', { KTZL: 'C', BJPPID: 'Q', ISFILTERMJ: 'N' }],
  [freshAir, 'R1', { KTZL: '', BJPPID: 'P' }],
  [airConditioning, other, { BJPZID: other, BJXTID: '', WLZL: '', OQ00000340: 'N' }],
])('the picker in system %s for %s', (system, id, extras) => {
  const { quotation, section, setUp, add } = start(system)
  setArea(quotation, section('R1'), '20')
  add('R1', unit('3.6'))
  expect(pickerExtras(quotation, section(id), setUp)).toMatchObject(extras)
})

// The products lie on half a cent, such as 2.5 × 10.01 = 25.025, and must round up. Plain binary
// rounding would turn 1.005 into 1.00.
test.each([
  ['2.5', '10.01', '25.03'],
  ['0.5', '10.01', '5.01'],
  ['0.5', '0.15', '0.08'],
  ['1', '1.0050', '1.01'],
])('%s for %s each cost %s, before the save and after it', (SL, JG, BJ_ZJE) => {
  const { quotation, add } = start()
  add(items.materials, { SL, JG })
  const stored = storedQuotation({
    BJ: yes({ BJ_ZJE }),
    BJZB: yes({ BJZB_BJPZID: items.materials }),
    BJMX: yes({ BJZB_BJPZID: items.materials, BJMX_XQSL: SL, BJMX_JG: JG }),
  })
  expect([totalOf(quotation), totalOf(stored)]).toEqual([BJ_ZJE, BJ_ZJE])
})

/**
 * A stored part is a JSON text whose first element holds only the result; the records follow it.
 */
const yes = (...rows: Row[]) => JSON.stringify([{ RESULT: 'Y' }, ...rows])

test('a typed demand of the host is stored until a line comes or goes', () => {
  const quotation = storedQuotation({
    BJ: yes({ BJ_BJXTID: airConditioning }),
    BJZB: yes({ BJZB_BJPZID: items.host, BJZB_XQL: '20.00' }, { BJZB_BJPZID: 'R1', BJPZ_FJBZ: 'Y' }),
    BJMX: yes({ BJZB_BJPZID: items.host, WL_EDZLL: '10' }, { BJZB_BJPZID: 'R1', WL_EDZLL: '3.6' }),
  })
  const [host, room] = quotation.sections
  // Loading keeps the typed 20.00 although the room's lines add up to 3.6; only the ratio is
  // worked out, 3.6 / 10.
  expect([host.XQL, quotation.ZBL]).toEqual(['20.00', '0.36'])
  addLines(quotation, room, [unit('1.4')])
  expect([host.XQL, quotation.ZBL]).toEqual(['5.00', '0.50'])
})

test('a stored quotation goes on from its own total and numbers, and is saved in the order of the screen', () => {
  const quotation = storedQuotation({
    BJ: yes({ BJ_BJXTID: airConditioning, BJ_ZJE: '950.00' }),
    BJZB: yes({ BJZB_ZBXH: '7', BJZB_BJPZID: 'R1', BJPZ_FJBZ: 'Y', BJZB_MJ: '20', BJZB_XQL: '4.40' }),
    BJMX: yes({ BJZB_BJPZID: 'R1', BJMX_MXXH: '12', BJMX_WLID: 'A', BJMX_XQSL: '1', BJMX_JG: '1000', BJMX_TC: 'Y', BJMX_TCWLID: 'T' }),
  })
  addSections(
    quotation,
    ['R2', 'R3'].map((BJPZ_ID) => ({ BJPZ_ID, BJPZ_FJBZ: 'Y' })),
    'unshift',
  )
  addLines(quotation, quotation.sections[0], [unit('', '1', '30')])
  // The stored total is 50 below the line's 1000, and that difference is carried on: 1000 + 30 -
  // 50 = 980.
  expect([totalOf(quotation), quotation.ZBL, roomList(quotation)]).toEqual(['980.00', '0.00', 'R1,R2,R3'])
  // Typing a quantity, even an empty one, drops the carried -50; the emptied line counts 0, which
  // leaves 1000.
  setQuantity(quotation, quotation.sections[0].lines[0], '')
  expect(totalOf(quotation)).toBe('1000.00')

  const { BJZB, BJMX } = savedParts(quotation, 'PZ1')
  // Each text is a section's id and its number. New rooms count on from 7, and each goes on top,
  // so R3 with 9 comes first.
  expect(JSON.parse(BJZB).map(({ ZBXH, BJPZID }: Row) => BJPZID + ZBXH)).toEqual(['R39', 'R28', 'R17'])
  expect(JSON.parse(BJMX)).toEqual([
    { ID: 'PZ1', ZBXH: '9', MXXH: '1', WLID: 'W', XQSL: '0', JG: '30', TCWLID: '', TC: '' },
    { ID: 'PZ1', ZBXH: '7', MXXH: '2', WLID: 'A', XQSL: '1', JG: '1000', TCWLID: 'T', TC: 'Y' },
  ])
})

test('a mistyped quantity is stored as the total counts it', () => {
  const { quotation, add } = start()
  add(items.materials, { SL: '2.5.', JG: '10' })
  // "2.5." is no valid number, so the save writes the 2.5 that the total has counted, not the
  // typed text.
  expect([totalOf(quotation), JSON.parse(savedParts(quotation, '').BJMX)[0].XQSL]).toEqual(['25.00', '2.5'])
})
