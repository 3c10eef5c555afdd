import { expect, test } from 'vitest'
import {
  datePart,
  daysFrom,
  difference,
  fixed,
  listHolds,
  monthStart,
  onPaper,
  percent,
  percentOf,
  plain,
  rowsOf,
  sum,
  switchAt,
  textOf,
  toThousands,
  yearStart,
} from './values'
import { tavosys } from './tavosys'
import { tavopub } from './tavopub'
import { money } from '../../server/values'

test.each([
  [undefined, false],
  [null, false],
  ['', false],
  ['null', false],
  [0, false],
  [false, false],
  [[], false],
  ['0', true],
  [' ', true],
  [{}, true],
])('%j is a value: %s', (value, is) => {
  expect(tavosys.isNotEmptyOrUndefined(value)).toBe(is)
})

test.each<[value: unknown, places: number | string | undefined, result: number | string]>([
  ['12.345abc', 2, '12.35'],
  [2.5, 0, 2.5],
  ['abc', undefined, 0],
  [' -3.5e2x', undefined, -350],
  [null, 2, '0.00'],
  [1.005, 2, '1.00'],
  [0.125, 2, '0.13'],
  [-0.125, 2, '-0.13'],
  [-0.001, 2, '0.00'],
])('parseFloat(%j, %s) is %j', (value, places, result) => {
  expect(tavosys.parseFloat(value, places)).toBe(result)
})

test.each<[string, number, number]>([
  ['shares of a hundred', sum([16.1, 48.2, 35.7]), 100],
  ['a long column', sum(Array(1000).fill('12345.67')), 12345670],
  ['large amounts close together', difference('12345678.91', '12345678.9'), 0.01],
  ['a missing term', difference(0.3, undefined), 0.3],
  ['terms that cancel', sum([0.3, -0.1, -0.2]), 0],
  ['tiny terms', sum([1e-7, 2e-7]), 3e-7],
  ['a large product', plain(1234567.1 * 3), 3703701.3],
  ['a share on the half', percentOf(23, 80), 28.8],
  ['a share with two decimals', percentOf('1.005', '100', 2), 1.01],
  ['a loss', percentOf(-1, 16), -6.3],
  ['a share of nothing', percentOf(5, ''), 0],
])('no binary noise in %s', (_, result, expected) => {
  expect(result).toBe(expected)
})

test.each([
  [2.5 * 10.01, '25.03'],
  [-2.5 * 10.01, '-25.03'],
  [397.5 * 1444.142, '574046.45'],
  [0.5 * 1234567.89, '617283.95'],
])('%d is %s on the phone and on the server', (product, amount) => {
  expect([onPaper(product, 2), money(product)]).toEqual([amount, amount])
})

test('numbers and texts as pages show them', () => {
  expect(sum(['0.1', 0.2, undefined, 'x'])).toBe(0.3)
  expect(fixed('7', 2)).toBe('7.00')
  expect(toThousands('-1234567.891')).toBe('-1,234,567.891')
  expect(percent(0.12345)).toBe('12.35%')
  expect(textOf(0, 'none')).toBe('0')
  expect([listHolds('W,HA', 'H'), listHolds('W,H,A', 'H')]).toEqual([false, true])
  expect([switchAt('NY', 1), switchAt('NY', 2), switchAt('NY', 3)]).toEqual([false, true, false])
  expect([rowsOf('[{"A":1}]'), rowsOf([{ A: 1 }]), rowsOf('{'), rowsOf('{}'), rowsOf(undefined)]).toEqual([
    [{ A: 1 }],
    [{ A: 1 }],
    [],
    [],
    [],
  ])
})

test.each([
  [4000, 3000, 1280, 960],
  [1080, 1920, 720, 1280],
  [2560, 1280, 1280, 640],
  [1281, 1281, 1280, 1280],
  [1600, 1220, 1280, 976],
  [3000, 8000, 1280, 3414],
  [4000, 1500, 3414, 1280],
  [1000, 3000, 1000, 3000],
  [1300, 100, 1300, 100],
  [1280, 1280, 1280, 1280],
  [0, 500, 0, 0],
  [NaN, 500, 0, 0],
])('a picture of %i by %i is compressed to %i by %i', (width, height, ...size) => {
  expect(tavopub.getCompressImageSize(width, height)).toEqual(size)
})

test('dates', () => {
  expect(['2024-06-02 08:30:00', '2024-06-02T08:30', null].map(datePart)).toEqual(['2024-06-02', '2024-06-02', ''])
  expect([daysFrom('2024-03-01 23:59:00', -1), daysFrom('2024-12-31', 1)]).toEqual(['2024-02-29', '2025-01-01'])
  expect([monthStart('2024-6-5'), monthStart('2024-11'), yearStart('2024-06-05')]).toEqual(['2024-06-01', '2024-11-01', '2024-01-01'])
  expect(tavopub.addDate(new Date(2024, 0, 31), 1)).toBe('2024-2-1')
  expect(tavopub.addDate(new Date(2024, 2, 1), -1)).toBe('2024-2-29')
  expect(tavopub.getWeek('2024-06-02 08:30:00')).toBe('星期日')
  expect(tavopub.getWeek('2024-6-5')).toBe('星期三')
  expect(tavosys.getDateTime(new Date(2024, 0, 5, 7, 8, 9))).toBe('2024-01-05 07:08:09')
})

test.each([
  ['html/crm/crm?href=btnCRM', { href: 'btnCRM' }],
  ['a?x=1&y=%E5%8D%95', { x: '1', y: '单' }],
  ['html/a/b', {}],
])('the query parameters of %s', (address, parameters) => {
  expect(tavosys.GetURLParam(address)).toEqual(parameters)
})
