/*
 * Configures the picker for a VIN, searched by allocation dates whose start defaults to thirty
 * days back.
 */
import { daysFromToday, unpadded } from '@/logic/values'
import { definePicker } from '@/kit'

export default definePicker(() => ({
  title: '选择VIN',
  type: 'SELVIN',
  operation: 'CAR_SELVIN_RUN',
  shape: 'con',
  query: [
    { name: 'FPRQS', label: '分配日期(起)', kind: 'date', value: unpadded(daysFromToday(-30)) },
    { name: 'FPRQE', label: '分配日期(止)', kind: 'date' },
  ],
  key: 'POMX_VIN',
  text: 'POMX_VIN',
  facts: [
    ['分配日期', 'POMX_CLFPRQ'],
    ['车身颜色', 'POMX_CSYS'],
    ['内室颜色', 'POMX_NSYS'],
    ['仓库', 'CK_MC'],
    ['仓库位置', 'KWXX_KWMC'],
  ],
  // Only the first picked row supplies the warehouse and place that accompany the VIN.
  answer: ([car]) => ({ CKID: car.CLXX_CKID, CKMC: car.CK_MC, CKWZ: car.CLXX_CKWZ, KWMC: car.KWXX_KWMC }),
}))
