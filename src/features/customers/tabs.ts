/** The tabs of a customer's documents, by the member of the view's reply that holds their rows. */
import { grouped, remainder } from '@/logic/formats'
import { toThousands, type Row } from '@/logic/values'
import type { Fact } from '@/kit'

/** What only some views show: who has shipped a delivery, and what is still to be paid. */
export interface Shows {
  shipper?: boolean
  balance?: boolean
}
interface Tab {
  title: string
  date: string
  note?: string
  tag?: string
  facts: (Fact | false)[]
}

const open = (total: string, paid: string) => (row: Row) => toThousands(remainder(row[total], row[paid]))

export const documentTabs = ({ shipper = false, balance = false }: Shows): Record<string, Tab> => ({
  KHSO: {
    title: 'SO_SOID',
    date: 'DDRQ',
    facts: [
      ['系统信息', 'U_GCXTFL_NAME'],
      ['订单金额', grouped('SO_ZJE'), 'strong'],
      balance && ['已回款金额', grouped('SO_YDKJE')],
      balance && ['未回款金额', open('SO_ZJE', 'SO_YDKJE')],
    ],
  },
  KHSK: {
    title: 'XSSKLX_SKLXMC',
    date: 'JZRQ',
    facts: [
      ['收款金额', grouped('XSSK_SKJE'), 'strong'],
      balance && ['合同金额', grouped('SOZJE')],
      balance && ['应收金额', open('SOZJE', 'SOYDKJE')],
    ],
  },
  KHFH: {
    title: 'SOTHMX_THDID',
    date: 'RQ',
    note: 'WLXX',
    facts: [['发货数量', grouped('FHSL'), 'wide'], shipper && ['发货人', 'U_SOTH_THR'], shipper && ['发货电话', 'U_SOTH_THRDH']],
  },
  KHGC: {
    title: 'U_RWLX_NAME',
    date: 'FWRQ',
    tag: 'GCZT',
    facts: [
      ['当前服务人员', 'U_GCRWD_DQFWR'],
      ['当前监理人员', 'U_GCRWD_DQJLR'],
    ],
  },
})

export const customerTabs = { detail: '详情', KHGZ: '跟踪', KHSO: '订单', KHSK: '收款', KHFH: '发货', KHGC: '工程' }
