/** A receipt for the portable printer, and its two ways there: commands over Bluetooth, or one text for the printer service. */
import { getCurUser } from './records'
import { pluginprinter, type ConnectPrinter } from './tavoprinter'
import { tavosys } from './tavosys'
import { textOf } from './values'

/** A text, or a label of five Chinese characters with a value that is wrapped behind it. */
export type ReceiptLine = string | [label: string, value: unknown]
/** A line with a QR code; it stays empty without a text. */
export type CodeLine = { code: string }
export interface Receipt {
  title: string
  lines: (ReceiptLine | CodeLine)[]
  /** Over Bluetooth, one more empty line stands below the title. */
  spaced?: boolean
}

export const rule = '-'.repeat(46)

/** When and by whom a receipt is printed. */
export const stamp = () => [`打印时间：${tavosys.getDateTime()}`, `打印人：${textOf(getCurUser().username)}`]

const labelWidth = 10
const piece = 18
const widthOf = (signs: string[]) => signs.reduce((width, sign) => width + (sign > '\xff' ? 2 : 1), 0)
/** Data must not act as commands, nor break its line. */
const printable = (value: unknown) => textOf(value).replace(/\p{Cc}/gu, '')

/** The lines on paper, each as the texts that it is sent in. */
function wrapped(line: ReceiptLine | CodeLine): (string[] | CodeLine)[] {
  if (typeof line === 'string') return [[printable(line)]]
  if ('code' in line) return [line.code ? line : []]
  const rest = [...printable(line[1])]
  const pieces: string[] = []
  while (widthOf(rest) > 2 * piece) pieces.push(rest.splice(0, piece).join(''))
  if (rest.length) pieces.push(rest.join(''))
  return [[line[0], ...pieces.slice(0, 1)], ...pieces.slice(1).map((text) => [' '.repeat(labelWidth) + text])]
}

export function writeReceipt(printer: Awaited<ReturnType<typeof ConnectPrinter>>, { title, lines, spaced }: Receipt) {
  const feed = (count: number) => Array.from({ length: count }, printer.printEnter)
  printer.initPrinter()
  printer.defaultLineSpace()
  printer.setAlignPosition(1)
  printer.setBold(1)
  feed(2)
  printer.printText(printable(title))
  feed(2)
  printer.setAlignPosition(0)
  printer.setBold(0)
  for (const [index, texts] of lines.flatMap(wrapped).entries()) {
    if ('code' in texts) {
      printer.printEnter()
      printer.selectQRCodeType(2)
      printer.printQRCode(texts.code)
    } else if (index || spaced) printer.printTextNewLine(texts.join(''))
    else printer.printText(texts.join(''))
  }
  feed(3)
  return printer.printflush()
}

const start = ['initprinter', 'defaultlinespace', 'setalignposition_center', 'setbold', 'enter']
const belowTitle = ['enter', 'enter', 'setalignposition_left', 'setunbold']
/** The service takes a text that reads as a command for one; a blank keeps it a text. */
const asText = (text: string) => (start.includes(text) || belowTitle.includes(text) ? `${text} ` : text.replace(/^(?=2dbarcode_)/, ' '))

export function handReceipt({ title, lines }: Receipt, failed: () => void) {
  const body = lines.flatMap(wrapped).flatMap((texts) => [...('code' in texts ? [`2dbarcode_${texts.code}`] : texts.map(asText)), 'enter'])
  const members = [...start, asText(printable(title)), ...belowTitle, ...body, 'enter', 'enter']
  const text = JSON.stringify(Object.fromEntries(members.map((member, index) => [index + 1, member])))
  return pluginprinter.PluginPrinterFunction(text, 'Plus', 'AsyncFunction', 'MultiArgument!', null, failed)
}
