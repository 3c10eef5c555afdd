/*
 * Searches projects by company, name, customer and creation dates, while the opener's two limits
 * go along as fixed members. The chosen project is answered under names of its own.
 */
import { definePicker } from '@/kit'
import { company } from '@/logic/choices'

/** Fit-out projects; the server narrows them by the permission parameter `CS` and the condition `WHERE`. */
export default definePicker(({ extra }) => ({
  title: '选择工程项目',
  type: 'selGCXM',
  operation: 'DLG_SELGCXM_RUN',
  shape: 'con',
  order: 'PAGEINDEX PAGESIZE KJDWID KHXX KSRQ JSRQ XMMC CS WHERE',
  members: { CS: extra('CS'), WHERE: extra('WHERE') },
  query: [
    { name: 'KJDWID', label: '公司', pick: company },
    { name: 'XMMC', label: '项目名称' },
    { name: 'KHXX', label: '客户信息' },
    { name: 'KSRQ', label: '创建日期(起)', kind: 'date' },
    { name: 'JSRQ', label: '创建日期(止)', kind: 'date' },
  ],
  key: 'GCXM_XMID',
  text: 'GCXM_XMMC',
  facts: [
    ['项目编码', 'GCXM_XMID', 'wide'],
    ['客户名称', 'KHMC', 'brief'],
  ],
  // `ID` and `MSG` are set to undefined here; an opener reads the project from `sXMID` and
  // `sXMMC`.
  answer: ([{ GCXM_XMID, GCXM_XMMC }]) => ({ ID: undefined, MSG: undefined, sXMID: GCXM_XMID, sXMMC: GCXM_XMMC }),
}))
