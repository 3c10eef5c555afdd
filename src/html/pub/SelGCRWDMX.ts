/*
 * Lists the task lines of the order and company given by the caller, without search conditions of
 * its own.
 */
import { definePicker } from '@/kit'
import { textOf } from '@/logic/values'

/** The task lines of one task order. */
export default definePicker(({ extra }) => ({
  title: '选择工程任务明细',
  type: 'SelGCRWDMX',
  operation: 'DLG_SELGCRWDMX_RUN',
  shape: 'con',
  members: { RWDID: extra('RWDID'), KJDWID: extra('KJDWID') },
  key: 'GCRWDMX_RWDMXID',
  text: '任务类型：U_RWLX_NAME',
  facts: [
    ['服务日期', ({ FWRQB, FWRQE }) => `${textOf(FWRQB)} ~ ${textOf(FWRQE)}`, 'wide'],
    ['服务内容', 'GCRWDMX_FWNR', 'brief'],
    ['设备安装量', 'GCRWDMX_JGXT', 'brief'],
  ],
  // The type's name is returned twice, as MSG for display and as RWLXMC beside its code.
  answer: ([{ GCRWDMX_RWDMXID, GCRWDMX_RWLX: RWLX, U_RWLX_NAME: RWLXMC, FWRQB, FWRQE }]) => ({
    MSG: RWLXMC,
    RWDMXID: textOf(GCRWDMX_RWDMXID),
    RWLX,
    RWLXMC,
    FWRQB,
    FWRQE,
  }),
}))
