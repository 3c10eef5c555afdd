import { definePicker } from '@/kit'

/** Special work-start orders, at first those of the sales order `SOID`. */
export default definePicker(({ extra }) => ({
  title: '选择开工单',
  type: 'GCKGD',
  operation: 'DLG_SELGCKGD_RUN',
  shape: 'con',
  query: [
    { name: 'SOID', label: '销售订单号', value: extra('SOID'), live: true },
    // The server looks for task types by their names.
    {
      name: 'RWLX',
      label: '任务类型',
      pick: ['html/pub/selRWLX', { sMulti: 'Y' }],
      picked: ({ MSG }, form) => form.set('RWLX', MSG),
      live: true,
    },
    { name: 'RQB', label: '日期(起)', kind: 'date', live: true },
    { name: 'RQE', label: '日期(止)', kind: 'date', live: true },
  ],
  key: 'GCKGD_ID',
  text: '销售订单号：GCKGD_SOID',
  facts: [
    ['任务类型', 'U_RWLX_NAME'],
    ['日期', 'RQ'],
  ],
  answer: ([{ GCKGD_ID, GCKGD_RWLX, U_RWLX_NAME }]) => ({ MSG: GCKGD_ID, RWLX: GCKGD_RWLX, RWLXMC: U_RWLX_NAME }),
}))
