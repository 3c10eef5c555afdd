/*
 * Runs picker pages from opening to confirmation and compares what each hands back to its opener.
 * Rows are ticked by position, counted from 0, and the answer object is checked as a whole or
 * against the server's own vehicle.
 */
import { expect, test } from 'vitest'
import { logIn, pickFrom, sentTo, toasts, type Visit } from '@/testing/client'

const ticking =
  (...rows: number[]) =>
  async (picker: Visit) => {
    await picker.tick(...rows)
    await picker.tap('确认')
  }

// Nothing ticked gives SelCLPP empty arrays, while SelVIN below warns and answers undefined. Rows
// ticked in the order 1, 0 come back as 02, then 11.
test.each([
  ['SelCLPP', {}, [], { type: 'CLPP', ID: [], MSG: [] }],
  ['SelKJDW', { sKJDWID: '11' }, [1, 0], { type: 'KJDW', ID: ['02', '11'], MSG: ['浦东奥迪店', '虹桥奥迪店'] }],
  ['SelCLXX', { sPIID: '02' }, [0], { type: 'CLXX', ID: ['020101'], MSG: ['大众朗逸 舒适型'] }],
  ['SelCLXX', { sPIID: '0202' }, [1], { type: 'CLXX', ID: ['020202'], MSG: ['大众帕萨特 豪华型'] }],
  ['SelFPTCQK', {}, [1], { type: 'FPTCQK', ID: 'N', MSG: '否' }],
  ['SelFPTCQK', {}, [2], { type: 'FPTCQK', ID: '0', MSG: '' }],
  ['SelKWXX', { CKID: 'ZC02' }, [0], { type: 'SELKWXX', ID: 'ZC02-1', MSG: '嘉定A区01位' }],
])('%s with %o and the rows %o', async (picker, extras, rows, answer) => {
  logIn('CAR')
  expect(await pickFrom(`html/car/pub/${picker}`, extras, ticking(...rows))).toEqual(answer)
})

test('a vehicle is answered with its place, and the first date goes without leading zeros', async () => {
  const server = logIn('CAR')
  expect(await pickFrom('html/car/pub/SelVIN', {}, ticking())).toBeUndefined()
  expect(toasts()).toEqual(['你没选择任何数据!'])
  const answer = await pickFrom('html/car/pub/SelVIN', { KJDWID: '02' }, ticking(0))
  const car = server.find('CAR_POMX', 'POMX_VIN', answer.ID)!
  expect(answer).toMatchObject({ type: 'SELVIN', CKID: car.CLXX_CKID, CKMC: car.CK_MC, CKWZ: car.CLXX_CKWZ, KWMC: car.KWXX_KWMC })
  // Index 1 is the second opening's request. No month or day may begin with a zero, so 2025-03-02
  // has to go out as 2025-3-2.
  expect(sentTo('CAR_SELVIN_RUN')[1].CON).toMatch(/^\[{"PAGEINDEX":"1","PAGESIZE":"20","FPRQS":"\d{4}(-[1-9]\d?){2}","FPRQE":""}]$/)
})
