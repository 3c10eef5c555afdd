/** Outings: calls on retail, channel and project customers outside the shop. */
import { refuse, type Application, type Row } from '../../app'
import { contains, declare, from, oneOf, until } from '../../declare'
import { addMenu } from '../../menu'
import { communityName, departmentName, namesOf, regionName, systemName, userName } from '../../names'
import { idsOf } from '../../rows'
import { columns, number, text } from '../../values'
import { seed } from './rows'

export const needs = ['customers']

/**
 * Members of the request's head that save copies into the WCBF_ columns. BFR is missing here
 * because save derives it from BFRID.
 */
const stored =
  'LX BFRID BMID KJDWID BFRQ BFDXDW BFDXFL BFDXZW LXFS XKKH XQCP XMMC BFDX DZ BFNR KHFL LPXQ MPH BFDT KHQY GSMJ GSRS GSXSE JYFW XQCPDL'
/**
 * A caption's place is its code, so "1,3" reads 锅炉,采暖. Both JYFW and XQCPDL are decoded with this
 * list; reordering it would change the meaning of stored rows.
 */
const trades = '锅炉 空调 采暖 新风 其他'

/** The captions of a comma list of codes that count from 1. */
const named = (codes: unknown, captions: string) =>
  idsOf(codes)
    .map((code) => captions.split(' ')[number(code) - 1])
    .join(',')

export default function outings(app: Application) {
  addMenu(app, '客户管理', {
    name: '外出拜访',
    url: 'html/BS/BS_WCBF/wcbflist',
    icon: 'check-in.svg',
    roles: ['XSGW', 'GCXS', 'XSJL', 'ZJL'],
  })

  // The added members come after the spread, so they win over a column of the same name. An XKKH
  // other than Y or N gets an empty caption.
  const show = (row: Row) => ({
    ...row,
    BFRQ: row.WCBF_BFRQ,
    BM_MC: departmentName(app, row.WCBF_BMID),
    LX: named(row.WCBF_LX, '零售客户 渠道客户 项目客户'),
    KHFL: named(row.WCBF_KHFL, '内装 楼盘'),
    BFDXFL: named(row.WCBF_BFDXFL, '业主 设计师 物业 异业 其他'),
    XKKH: { Y: '是', N: '否' }[text(row.WCBF_XKKH)] ?? '',
    JYFWMC: named(row.WCBF_JYFW, trades),
    XQCPDLMC: named(row.WCBF_XQCPDL, trades),
    WCBFDT_ID: row.WCBF_BFDT,
    WCBFDT_MC: app.name('WCBFDT', 'WCBFDT_ID', row.WCBF_BFDT, 'WCBFDT_MC'),
    KHDQ_DQMC: regionName(app, row.WCBF_KHQY),
    U_XQWH_MC: communityName(app, row.WCBF_LPXQ),
    XTMC: namesOf(app, systemName, row.WCBF_XQCP),
  })

  const pieces = declare(
    app,
    'BS_WCBF',
    {
      title: '拜访记录',
      table: 'WCBF',
      key: 'WCBF_BFID',
      id: 'BFID',
      prefix: 'WC',
      menu: 'html/BS/BS_WCBF/',
      company: 'WCBF_KJDWID',
      owner: 'WCBF_CJRID',
      filters: {
        KHXX: contains('WCBF_BFDX', 'WCBF_LXFS', 'WCBF_BFDXDW', 'WCBF_DZ', 'WCBF_XMMC'),
        BFRQS: from('WCBF_BFRQ'),
        BFRQE: until('WCBF_BFRQ'),
        TXY: contains('WCBF_BFR'),
        BMID: oneOf('WCBF_BMID'),
      },
      show,
      save(head) {
        if (!text(head.BFDX) || !text(head.BFRQ) || !text(head.KJDWID)) refuse('姓名、拜访日期和公司不允许为空！')
        // The adviser's name is looked up from BFRID and stored beside it, because the TXY filter
        // searches that column. An unknown adviser is refused.
        return { ...columns('WCBF_', stored, head), WCBF_BFR: userName(app, head.BFRID) || refuse('销售顾问不存在！') }
      },
    },
    'RUN VIEW SAVE DEL',
  )
  // The sample calls are created through the declared documents, so this has to follow declare.
  seed(app, pieces)
  // Stages marked Y, such as 05, are not offered here. A call that already has one still gets its
  // caption, since show looks it up without this filter.
  app.define({ BS_WCBFDT_RUN: () => app.table('WCBFDT').filter(({ WCBFDT_TYBZ }) => WCBFDT_TYBZ !== 'Y') })
}
