/** Bluetooth: finding and pairing devices, and a serial connection to one. */
export interface BluetoothDevice {
  name: string
  address: string
  paired: boolean
}
export interface SerialConnection {
  write(bytes: Uint8Array<ArrayBuffer>): Promise<unknown>
  close(): Promise<unknown>
}
export interface Bluetooth {
  isOn(): Promise<boolean>
  turnOn(): Promise<unknown>
  /** Tells of each device that it finds, and settles when the search has ended. */
  search(found: (device: BluetoothDevice) => void, signal: AbortSignal): Promise<unknown>
  /** Asks the device to pair; false when that fails. */
  pair(address: string): Promise<boolean>
  /** Connects to the device's serial port, or rejects. */
  connect(address: string): Promise<SerialConnection>
}

const serialPortProfile = '00001101-0000-1000-8000-00805f9b34fb'
/** What browsers offer of serial ports; many offer nothing, and none does without https. */
function serialPorts() {
  const ports = (navigator as any).serial
  if (!ports) throw new Error('当前环境不支持蓝牙打印机')
  return ports
}

/**
 * Browsers let the user choose among the paired devices themselves, and tell neither name nor address. So the one
 * device that the user chose last stands for the printer.
 */
const browserBluetooth: Bluetooth = {
  isOn: async () => true,
  turnOn: async () => {},
  pair: async () => false,
  async search(found) {
    const ports = serialPorts()
    const filters = [{ bluetoothServiceClassId: serialPortProfile }]
    const chosen = await ports.requestPort({ filters, allowedBluetoothServiceClassIds: [serialPortProfile] }).catch(() => undefined)
    if (!chosen) return
    for (const other of await ports.getPorts()) if (other !== chosen) await other.forget()
    found({ name: '已选择的蓝牙设备', address: 'browser', paired: true })
  },
  async connect() {
    const [port] = await serialPorts().getPorts()
    if (!port) throw new Error('没有可用的蓝牙打印机')
    await port.open({ baudRate: 9600 })
    const writer = port.writable.getWriter()
    return {
      write: (bytes) => writer.write(bytes),
      async close() {
        await writer.close().catch(() => {})
        writer.releaseLock()
        await port.close()
      },
    }
  },
}

/** What reaches devices; a native shell or a test puts its own in place. */
export const bluetoothSource: { current: Bluetooth } = { current: browserBluetooth }

/** The printer service that native shells of Apple devices bring along: named actions with their arguments. */
export interface PrinterService {
  run(action: string, args: unknown[]): Promise<unknown>
  runSync(action: string, args: unknown[]): unknown
}
export const printerService: { current?: PrinterService } = {}
