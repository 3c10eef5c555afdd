/** The code tables that customers point to, and the parameters of the customer master. */
import type { Application } from '../../app'

export function seedCodes(app: Application) {
  /** Entries are "code:name", or a name alone that is numbered by its place; all are in use and open to look-ups. */
  function codes(table: string, id: string, name: string, entries: string) {
    const [idColumn, nameColumn, disabled] = [id, name, 'TYBZ'].map((column) => `${table}_${column}`)
    app.open(table, `${idColumn} ${nameColumn} ${disabled}`)
    const rows = entries.split(' ').map((entry, index) => {
      const [code, caption] = entry.includes(':') ? entry.split(':') : [String(index + 1), entry]
      return { [idColumn]: code, [nameColumn]: caption, [disabled]: 'N' }
    })
    return app.seed(table, rows)
  }
  codes('U_FWHX', 'ID', 'NAME', '两室一厅 三室两厅 四室两厅 复式 别墅')
  codes('U_FWMJ', 'ID', 'NAME', '90平方米以下 90-140平方米 140-200平方米 200平方米以上')
  codes('U_KHZT', 'ZTBM', 'ZTMC', '01:初次接触 02:上门量房 03:方案设计 04:已报价 05:商务洽谈 06:已签约 07:暂缓装修')
  codes('U_KHZY', 'ZYBM', 'ZYMC', '01:企业职员 02:企业主 03:公务员 04:教师 05:医生 06:自由职业 07:退休')
  codes('KHDJ', 'ID', 'MC', 'A:A级(一周内成交) B:B级(一月内成交) C:C级(长期跟进) D:D级(无效)')
  codes('U_DDYY', 'YYBM', 'YYMC', '01:价格偏高 02:选择了其他品牌 03:装修公司已含 04:现场不具备安装条件 05:取消装修计划')
  // An order takes its customer's class as its kind of business, so the two share their codes.
  const classes = codes('KHFL', 'FLID', 'FLMC', 'JZ01:家装零售 JZ02:家装设计师渠道 JZ03:老客户加装 GC01:工程项目 FX01:分销批发')
  for (const row of classes) row.KHFL_KHLX = { GC01: 'D', FX01: 'F' }[row.KHFL_FLID as string] ?? 'L'
  app.open('KHFL', 'KHFL_KHLX')

  const forManagers = (id: string) => ({ [id]: 'N', [`${id}@XSJL`]: 'Y', [`${id}@ZJL`]: 'Y' })
  app.setParameters({
    // Addresses are composed from their parts, and may be adjusted.
    ZWTX152: '2',
    OQ00000497: 'Y',
    // Repeated phones and addresses only bring a warning.
    OQ00000115: '5',
    OQ00000667: 'Y',
    // Choosing the adviser of a new customer; assigning any customer.
    ...forManagers('OQ00000106'),
    ...forManagers('OQ00000535'),
    // Designers see phone numbers masked.
    OQ00000536: 'N',
    'OQ00000536@SJS': 'Y',
    // Brand registrations that may wait for approval.
    OQ00000467: '3',
  })
}
