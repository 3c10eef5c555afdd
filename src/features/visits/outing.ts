/** The fields of an outing. The kind of party that was visited decides which of them show, in the editor and in the view. */
import { answeredAs, departments, fixedChoice } from '@/logic/choices'
import { communitiesInUse } from '@/logic/conditions'
import { ask, con } from '@/logic/ask'
import type { Row } from '@/logic/values'
import type { Fact, Field } from '@/kit'

/**
 * `of` is read digit by digit, so "23" means channel or project and "13" retail or project. Both
 * properties serve belongsTo and factsOf below.
 */
export interface OutingField extends Field {
  /** The kinds of party that have it: "1" retail, "2" channel, "3" project; all without this. */
  of?: string
  /** The column with the caption of a select's code. */
  caption?: string
}

/** A select whose codes count from 1. */
const numbered = (captions: string): Partial<Field> => ({
  kind: 'select',
  options: captions.split(' ').map((caption, index) => [String(index + 1), caption]),
})
/**
 * Gives code and caption pairs in the same shape as `numbered`, but with letters as codes: "Y" and
 * "N" are what is stored.
 */
const yesOrNo: Partial<Field> = { kind: 'select', options: Object.entries({ Y: '是', N: '否' }) }

/**
 * None of these has an `of`, so they show for all kinds. Where `from` holds two columns, the first
 * is the stored code and the second its caption, which is the one factsOf shows.
 */
export const basics: OutingField[] = [
  { name: 'BFRID', label: '销售顾问', from: ['WCBF_BFRID', 'WCBF_BFR'], pick: ['html/pub/selUSERS'] },
  {
    name: 'BMID',
    label: '销售部门',
    from: ['WCBF_BMID', 'BM_MC'],
    // The company is read from the form's values when the function is called, so the departments
    // offered follow the outing's own KJDWID.
    pick: ({ values }) => departments({ sMulti: 'N', KJDWID: values.KJDWID }),
  },
  { name: 'BFRQ', label: '拜访日期', from: 'BFRQ', kind: 'date' },
  { name: 'LX', label: '拜访对象类型', from: 'WCBF_LX', caption: 'LX', ...numbered('零售客户 渠道客户 项目客户') },
  {
    name: 'BFDT',
    label: '拜访动态',
    from: ['WCBFDT_ID', 'WCBFDT_MC'],
    lookUp: [() => ask('BS_WCBFDT_RUN', con({})), 'WCBFDT_ID', 'WCBFDT_MC'],
  },
]

/**
 * The order here is the order of the facts in the view. With kind "3", for example, the region,
 * name, contact, unit, post, project name, address, new-customer flag and needed products remain,
 * while the community and the company's size drop out. XQCPDL takes its codes from 2 on, so "2,4"
 * stands for 空调 and 新风.
 */
export const party: OutingField[] = [
  { name: 'KHFL', label: '客户分类', of: '1', from: 'WCBF_KHFL', caption: 'KHFL', blank: '', ...numbered('内装 楼盘') },
  {
    name: 'BFDXFL',
    label: '拜访对象',
    of: '1',
    from: 'WCBF_BFDXFL',
    caption: 'BFDXFL',
    blank: '',
    ...numbered('业主 设计师 物业 异业 其他'),
  },
  { name: 'KHQY', label: '区域', of: '23', from: ['WCBF_KHQY', 'KHDQ_DQMC'], pick: ['html/pub/seldq'] },
  { name: 'BFDX', label: '姓名', from: 'WCBF_BFDX' },
  { name: 'LXFS', label: '联系方式', from: 'WCBF_LXFS' },
  { name: 'BFDXDW', label: '单位', from: 'WCBF_BFDXDW' },
  { name: 'GSMJ', label: '公司面积', of: '2', from: 'WCBF_GSMJ' },
  { name: 'GSRS', label: '公司人数', of: '2', from: 'WCBF_GSRS' },
  { name: 'GSXSE', label: '公司销售额', of: '2', from: 'WCBF_GSXSE' },
  { name: 'BFDXZW', label: '职务', of: '13', from: 'WCBF_BFDXZW' },
  { name: 'LPXQ', label: '楼盘小区', of: '1', from: ['WCBF_LPXQ', 'U_XQWH_MC'], pick: ['html/pub/selXQWH', { WHERE: communitiesInUse() }] },
  { name: 'MPH', label: '门牌号', of: '1', from: 'WCBF_MPH' },
  { name: 'XMMC', label: '项目名称', of: '3', from: 'WCBF_XMMC' },
  { name: 'DZ', label: '地址', from: 'WCBF_DZ' },
  { name: 'XQCP', label: '系统', of: '1', from: ['WCBF_XQCP', 'XTMC'], pick: ['html/pub/selxtxx'] },
  { name: 'XKKH', label: '新开客户', of: '23', from: 'WCBF_XKKH', caption: 'XKKH', blank: '', ...yesOrNo },
  {
    name: 'JYFW',
    label: '经营范围',
    of: '2',
    from: ['WCBF_JYFW', 'JYFWMC'],
    pick: answeredAs('JYFW', fixedChoice('选择经营范围', '1,2,3,4,5', '锅炉,空调,采暖,新风,其他')),
  },
  {
    name: 'XQCPDL',
    label: '需求产品',
    of: '3',
    from: ['WCBF_XQCPDL', 'XQCPDLMC'],
    pick: answeredAs('XQCP', fixedChoice('选择需求产品', '2,3,4,5', '空调,采暖,新风,其他')),
  },
]

/** An unknown kind shows the fields of a retail customer. */
export const belongsTo = (kind: unknown, { of }: OutingField) => !of || of.includes(/^[23]$/.test(String(kind)) ? String(kind) : '1')

/**
 * A fact shows a caption rather than a code: first the `caption` column, then the second column of
 * `from`, then a single `from`. KHFL thus reads KHFL and not WCBF_KHFL, BMID reads BM_MC, and BFRQ
 * reads its one column. The kind comes from the row's WCBF_LX, so facts of another kind are left
 * out even if their columns are filled.
 */
export const factsOf = (fields: OutingField[], row: Row) =>
  fields
    .filter((field) => belongsTo(row.WCBF_LX, field))
    .map(({ label, from = '', caption }): Fact => [label, caption ?? (Array.isArray(from) ? from[1] : from)])
