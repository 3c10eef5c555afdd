import { definePicker } from '@/kit'
import { flag } from '@/logic/formats'

/** The addresses of one customer, all at once; `INFO` answers the whole address. */
export default definePicker(({ extra }) => ({
  title: '选择地址',
  type: 'KHDZ',
  operation: 'DLG_SELKHDZ_RUN',
  shape: 'con',
  whole: true,
  order: 'KHID KJDWID DZXX',
  members: { KHID: extra('KHID'), KJDWID: extra('KJDWID') },
  query: [{ name: 'DZXX', label: '地址信息' }],
  key: 'U_KHDZ_XH',
  text: 'U_KHDZ_DZ',
  facts: [
    ['户型', 'U_FWHX_NAME'],
    ['面积', 'U_FWMJ_NAME'],
    ['区域', 'KHDQ_DQMC'],
    ['小区', 'U_XQWH_MC'],
    ['主要', flag('U_KHDZ_ZY')],
  ],
  answer: ([row]) => ({ INFO: row }),
}))
