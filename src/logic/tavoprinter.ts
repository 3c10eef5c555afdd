/** The Bluetooth receipt printer: its choice, a connection that prints, and the printer service of Apple devices. */
import { reactive } from 'vue'
import { bluetoothSource, printerService, type BluetoothDevice } from '@/platform/bluetooth'
import { confirm, toast } from '@/platform/dialogs'
import { store, wasStored } from './records'
import { textOf } from './values'

/** Where the device keeps the chosen printer's address. */
export const printerKey = 'tavobleid'

let gbkCodes: Map<string, number[]> | undefined
/** Browsers only read GBK, so every code is read once and looked up the other way round. */
function readGbkCodes() {
  const codes = [[0x80]]
  for (let high = 0x81; high <= 0xfe; high++) for (let low = 0x40; low <= 0xfe; low++) if (low !== 0x7f) codes.push([high, low])
  const lineFeed = 0x0a
  const texts = new TextDecoder('gbk').decode(new Uint8Array(codes.flatMap((code) => [...code, lineFeed]))).split('\n')
  const table = new Map<string, number[]>()
  codes.forEach((code, index) => texts[index] !== '\ufffd' && !table.has(texts[index]) && table.set(texts[index], code))
  return table
}
/** The text in GBK; "?" stands for signs that it lacks. */
function gbk(text: string) {
  gbkCodes ??= readGbkCodes()
  return [...text].flatMap((sign) => (sign < '\x80' ? sign.charCodeAt(0) : (gbkCodes!.get(sign) ?? 0x3f)))
}
/** Printed data must not act as commands: of the control characters only tab and line feed pass. */
const printable = (text: unknown) => textOf(text).replace(/[^\P{Cc}\t\n]/gu, '')

/** Bytes of a two-dimensional code: each unit of the text, high byte first, without a leading zero byte. */
const codeBytes = (text: string) =>
  text.split('').flatMap((unit) => {
    const code = unit.charCodeAt(0)
    return code > 0xff ? [code >> 8, code & 0xff] : code
  })

const [escape, groupSeparator, lineFeed, tab] = [0x1b, 0x1d, 0x0a, 0x09]

/** Connects to the printer, or rejects. What is printed goes out with `printflush`, or at the latest with `EndPrint`. */
export async function ConnectPrinter(address: string) {
  const connection = await bluetoothSource.current.connect(address)
  let pending: number[] = []
  const printcmd = (bytes: Iterable<number>) => void pending.push(...bytes)
  async function printflush() {
    const bytes = new Uint8Array(pending)
    pending = []
    if (bytes.length) await connection.write(bytes)
  }
  return {
    initPrinter: () => printcmd([escape, 0x40]),
    defaultLineSpace: () => printcmd([escape, 0x32]),
    /** 0 left, 1 centre, 2 right */
    setAlignPosition: (position: number) => printcmd([escape, 0x61, position]),
    /** 1 bold, 0 normal */
    setBold: (bold: number) => printcmd([escape, 0x45, bold]),
    printText: (text: unknown) => printcmd(gbk(printable(text))),
    printTextNewLine: (text: unknown) => printcmd([lineFeed, ...gbk(printable(text))]),
    printEnter: () => printcmd([lineFeed]),
    printTab: (count: number) => printcmd(Array(count).fill(tab)),
    /** 2 is the QR code. */
    selectQRCodeType: (type: number) => printcmd([groupSeparator, 0x5a, type]),
    printQRCode(text: string) {
      const [version, errorCorrection, moduleSize] = [3, 0x4c, 6]
      const data = codeBytes(text)
      printcmd([escape, 0x5a, version, errorCorrection, moduleSize, data.length & 0xff, data.length >> 8, ...data])
    },
    printcmd,
    printflush,
    async EndPrint() {
      try {
        await printflush()
      } finally {
        await connection.close()
      }
    },
  }
}

const searchAgain = '重新搜索设备'

/** The choice of the printer, for a page that draws it; `leave` closes that page. */
export function SearchBluetooth(leave: () => unknown) {
  const picker = reactive({
    paired: [] as BluetoothDevice[],
    unpaired: [] as BluetoothDevice[],
    button: { text: '搜索设备', busy: false },
    /** A device is being paired or tried; nothing else can be chosen. */
    choosing: false,
    /** Why no search is possible. */
    problem: '',
  })
  /** Ends what runs before something else starts, and when the page closes. */
  let running = new AbortController()
  /** Devices can be paired until a search has run to its end. */
  let pairable = false

  function SetButtonStatus(text: string, busy = false) {
    picker.button = { text, busy }
  }
  function start(text: string) {
    running.abort()
    running = new AbortController()
    SetButtonStatus(text, true)
    return running.signal
  }

  async function CheckBluetoothState() {
    if (await bluetoothSource.current.isOn()) return SearchDevices()
    if (await confirm('蓝牙处于关闭状态，是否打开？')) await bluetoothSource.current.turnOn()
  }

  async function SearchDevices() {
    const signal = start('正在搜索蓝牙设备...')
    Object.assign(picker, { paired: [], unpaired: [], problem: '' })
    pairable = true
    const found = (device: BluetoothDevice) => {
      if (signal.aborted || !device.name || !device.address) return
      const list = device.paired ? picker.paired : picker.unpaired
      if (!list.some(({ address }) => address === device.address)) list.push(device)
    }
    const problem = await bluetoothSource.current.search(found, signal).then(
      () => '',
      (error: Error) => error.message,
    )
    if (signal.aborted) return
    pairable = false
    picker.problem = problem
    SetButtonStatus(searchAgain)
  }

  async function choose({ address }: BluetoothDevice) {
    const signal = start('配对成功正在尝试连接打印机...')
    picker.choosing = true
    try {
      if (wasStored(store.setItem(printerKey, address))) {
        await (await ConnectPrinter(address)).EndPrint()
        if (!signal.aborted) leave()
      }
    } catch {
      toast('打印机连接失败，请确认打印机已开启！')
    }
    picker.choosing = false
    SetButtonStatus(searchAgain)
  }

  async function pair(device: BluetoothDevice) {
    const signal = start('正在配对...')
    if (!pairable) {
      toast('配对失败请重新搜索设备')
      return SetButtonStatus(searchAgain)
    }
    picker.choosing = true
    const paired = await bluetoothSource.current.pair(device.address).catch(() => false)
    picker.choosing = false
    if (signal.aborted) return
    toast(paired ? '配对成功' : '配对失败')
    if (paired) return choose(device)
    SetButtonStatus(searchAgain)
  }

  return Object.assign(picker, { Init: CheckBluetoothState, SearchDevices, choose, pair, stop: () => running.abort() })
}

type Answer = ((answer: unknown) => void) | null
async function run(action: string, args: unknown[], success?: Answer, failure?: Answer) {
  if (!printerService.current) return toast('当前环境不支持蓝牙打印机')
  await printerService.current.run(action, args).then(success, failure)
}
const runSync = (action: string, args: unknown[]) => printerService.current?.runSync(action, args)

/** The printer service takes a whole receipt as one text and does the rest itself. Only `PluginPrinterFunction` is used here. */
export const pluginprinter = {
  PluginPrinterFunction: (a: string, b: string, c: string, d: string, success?: Answer, failure?: Answer) =>
    run('PluginPrinterFunction', [a, b, c, d], success, failure),
  PluginPrinterFunctionArrayArgu: (list: unknown[], success?: Answer, failure?: Answer) =>
    run('PluginPrinterFunctionArrayArgu', [list], success, failure),
  PluginPrinterFunctionSync: (a: string, b: string, c: string, d: string) => runSync('PluginPrinterFunctionSync', [a, b, c, d]),
  PluginTestFunctionSyncArrayArgu: (list: unknown[]) => runSync('PluginPrinterFunctionSyncArrayArgu', [list]),
}
