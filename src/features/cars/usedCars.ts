/** The two lists of used cars differ in their second period only. */
import { monthStart, today } from '@/logic/values'
import { useList } from '@/kit'
import { scopeField } from './choices'

interface UsedCars {
  operation: string
  key: string
  /** The key's name in the view's requests and reports. */
  record: string
  period: [member: string, caption: string]
}

export const useUsedCars = ({ period: [member, caption], ...options }: UsedCars) =>
  useList({
    ...options,
    shape: 'con',
    query: [
      scopeField(),
      { name: 'CLXX', label: '车辆信息' },
      { name: 'DDRQS', label: '订单日期(起)', kind: 'date', value: monthStart() },
      { name: 'DDRQE', label: '订单日期(止)', kind: 'date', value: today() },
      { name: `${member}S`, label: `${caption}(起)`, kind: 'date' },
      { name: `${member}E`, label: `${caption}(止)`, kind: 'date' },
    ],
  })
