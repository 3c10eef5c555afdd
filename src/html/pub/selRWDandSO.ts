/*
 * Builds one search over two kinds of documents and answers the number of the chosen one. The
 * opener's company and customer are used twice: as preset conditions and as separate members of
 * the request.
 */
import { definePicker, type Field } from '@/kit'
import { company } from '@/logic/choices'
import { constructionStates } from '@/logic/DC/taskOrder'
import { captioned, coded } from '@/logic/formats'
import { textOf } from '@/logic/values'

/**
 * The entries are the options of `DJLX`, and the same captions name the kind in a row's facts.
 */
const kinds = { R: '工程单', B: '维保订单' }
const states: Record<string, string> = { I: '初始', F: '确认', ...constructionStates }

/** The documents of the maintenance business: task orders or maintenance orders. */
export default definePicker(({ extra }) => {
  // "1" or a missing `OQ00000120` presets R, another value such as "0" presets B. A customer given
  // by the opener is locked.
  const query: Field[] = [
    { name: 'KJDWID', label: '公司', pick: company, value: { ID: extra('KJDWID'), MSG: extra('KJDWJC') } },
    {
      name: 'DJLX',
      label: '单据类型',
      kind: 'select',
      options: Object.entries(kinds),
      value: extra('OQ00000120', '1') === '1' ? 'R' : 'B',
    },
    { name: 'YWDH', label: '业务单号' },
    { name: 'KHID', label: '客户编码', value: extra('KHID'), locked: !!extra('KHID') },
    { name: 'KHXX', label: '客户信息' },
    { name: 'CJRQB', label: '创建日期(起)', kind: 'date' },
    { name: 'CJRQE', label: '创建日期(止)', kind: 'date' },
    { name: 'XTXX', label: '系统信息', pick: ['html/pub/selxtxx', { sMulti: 'Y' }] },
    { name: 'RWLX', label: '任务类型', pick: ['html/pub/selRWLX', { sMulti: 'N' }] },
  ]
  // Without an `order`, the members go ahead of the query fields, so the `_PASS` pair precedes
  // `KJDWID` in the request.
  return {
    title: '选择业务单据',
    type: 'selRWDandSO',
    operation: 'DLG_SELRWDANDSO_RUN',
    shape: 'con',
    members: { KJDWID_PASS: extra('KJDWID'), KHID_PASS: extra('KHID') },
    query: query.map((field) => ({ ...field, live: true })),
    key: 'YWDH',
    text: captioned('业务单号', 'YWDH'),
    facts: [
      ['客户', ({ KHMC, KHDZ }) => textOf(KHMC) + (textOf(KHDZ) && ` - ${KHDZ}`), 'wide'],
      ['公司', 'KJDW_JC'],
      ['单据类型', ({ DJLX }) => (DJLX === 'R' ? kinds.R : kinds.B)],
      ['日期', 'RQ'],
      ['系统信息', 'U_GCXTFL_NAME'],
      ['金额', 'JE', 'strong'],
      ['客户编码', 'KHID'],
      ['电话', 'KHDH'],
      ['单据状态', coded('ZT', states)],
    ],
    answer: ([{ YWDH }]) => ({ MSG: YWDH }),
  }
})
