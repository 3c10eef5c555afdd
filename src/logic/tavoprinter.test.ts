/*
 * Checks the exact bytes that reach the receipt printer. Each case prints through `ConnectPrinter`
 * on a connection that collects what is written, and compares the result as hex text.
 */
import { expect, test } from 'vitest'
import { bluetoothSource, type Bluetooth } from '@/platform/bluetooth'
import { ConnectPrinter } from './tavoprinter'

type Printer = Awaited<ReturnType<typeof ConnectPrinter>>
const hex = (bytes: Iterable<number>) => [...bytes].map((byte) => byte.toString(16).padStart(2, '0')).join(' ')

async function printed(print: (printer: Printer) => void) {
  const sent: number[] = []
  const connect = async () => ({ write: async (bytes: Uint8Array) => void sent.push(...bytes), close: async () => {} })
  // Must be set before `ConnectPrinter`, which takes its connection from here.
  bluetoothSource.current = { connect } as unknown as Bluetooth
  const printer = await ConnectPrinter('00:1B:10:73:A5:0C')
  print(printer)
  // Print calls only gather bytes; without the flush nothing would be written.
  await printer.printflush()
  return hex(sent)
}

// Text goes out in GBK, with 3f for a sign it lacks. From "A\x1b@\x10B\tC" the two control
// characters vanish, while "@" and the tab stay. The QR code takes UTF-16 units instead: "A中"
// gives 41 4e 2d, so its length is 03 00.
test.each<[string, (printer: Printer) => void, string]>([
  ['initialise', (printer) => printer.initPrinter(), '1b 40'],
  ['default line spacing', (printer) => printer.defaultLineSpace(), '1b 32'],
  ['centre', (printer) => printer.setAlignPosition(1), '1b 61 01'],
  ['bold', (printer) => printer.setBold(1), '1b 45 01'],
  ['Chinese text', (printer) => printer.printText('中A€'), 'd6 d0 41 80'],
  ['a sign that GBK lacks', (printer) => printer.printText('好😀'), 'ba c3 3f'],
  ['commands within a text', (printer) => printer.printText('A\x1b@\x10B\tC'), '41 40 42 09 43'],
  ['a text on a new line', (printer) => printer.printTextNewLine('A'), '0a 41'],
  ['one line feed, whatever is asked', (printer) => (printer.printEnter as (count: number) => void)(3), '0a'],
  ['tabs', (printer) => printer.printTab(2), '09 09'],
  ['the QR code chosen', (printer) => printer.selectQRCodeType(2), '1d 5a 02'],
  ['a QR code', (printer) => printer.printQRCode('A中'), '1b 5a 03 4c 06 03 00 41 4e 2d'],
  ['raw bytes', (printer) => printer.printcmd([0, 255]), '00 ff'],
])('prints %s', async (_, print, bytes) => {
  expect(await printed(print)).toBe(bytes)
})

test('the length of a long QR code takes two bytes, the low one first', async () => {
  // 300 is 0x012c, hence 2c 01.
  expect(await printed((printer) => printer.printQRCode('x'.repeat(300)))).toMatch(/^1b 5a 03 4c 06 2c 01 78/)
})
