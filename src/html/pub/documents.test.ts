import { beforeEach, expect, test } from 'vitest'
import { openWindow } from '@/platform/windows'
import { daysFromToday } from '@/logic/values'
import { answer, answered, logIn, pickFrom, sentTo, settle, toasts, Visit, visit } from '../../testing/client'

beforeEach(() => void logIn())

const done = async (picker: Visit) => {
  ;[...picker.element.querySelectorAll<HTMLElement>('.header-action')].at(-1)!.click()
  await settle()
}
const tick = async (picker: Visit, position: number) => {
  picker.element.querySelectorAll<HTMLElement>('.tick')[position].click()
  await settle()
}
const firstPage = { PAGEINDEX: '1', PAGESIZE: '20' }

interface Case {
  page: string
  extras: object
  operation: string
  /** The whole request. */
  request: object
  ticks: number[]
  answer: object
}
const cases: Case[] = [
  {
    page: 'selkh',
    extras: { LX: 'A', ycKHDH: 'Y', bFilterGDZT: '失败,无效,意向', CSlist: 'ZWTU026' },
    operation: 'NT_GETKHLIST_SEL',
    request: {
      ...{ PAGEINDEX: '1', PAGESIZE: '10', KJDWID: '', KHLX: '', XSY: '', KHID: '', KHXX: '', CJRQS: daysFromToday(-356), CJRQE: '' },
      ...{ TYBZ: '', CSlist: 'ZWTU026', bFilterGDZT: '失败,无效,意向', WHERE: '' },
    },
    ticks: [0],
    answer: {
      type: 'KH',
      KHID: 'KH10002',
      KHMC: '李丽',
      KHDZID: '1',
      XQMC: '仁恒滨江园',
      MOBILE: '13910340951',
      TXYID: 'CAILI',
      TDR: '',
      LX: 'A',
    },
  },
  {
    page: 'selmultiWL',
    extras: { Multi: 'Y', WLZL: '2,3' },
    operation: 'NT_GETCXWL',
    request: { ...firstPage, WLID: '', WLMC: '', WLGG: '', WLZL: '2,3', WLLB: '', TC: 'N', BHTY: 'N', WHERE: '' },
    ticks: [0, 1],
    answer: { type: 'WL', ID: 'PE.HN02', MSG: '恒暖耐热聚乙烯地暖管', SL: {} },
  },
  {
    page: 'selmultiTCWL',
    extras: { BJPZID: '999999990003', ISQYTC: 'Y', ZMJ: 120, OQ00000340: 'Y' },
    operation: 'DLG_SELTCWL_RUN',
    request: {
      ...{ ...firstPage, WLID: '', WLMC: '', WLGG: '', WLZL: '', WLLB: '', ISTC: '', ISQYTC: 'Y', KTZL: '', PP: '', XT: '', ISFIRST: 'Y' },
      ...{ ISFILTERZLL: '', ZLL: '0', ZMJ: '120', BJXTID: '', ISFILTERMJ: '', MJ: '0', SYMJB: '', SYMJE: '', CPXL: '' },
      BJPZID: '999999990003',
    },
    ticks: [0, 3],
    answer: { type: 'TCWL', WLID: 'TC03,BG.HN01', WLXX: '[{WLID:TC03,SL:1},{WLID:BG.HN01,SL:1}]', BJPZID: '999999990003' },
  },
  {
    page: 'selmultiSOMX',
    extras: { SOID: 'XS260003', REMOVESOXHLIST: '3', jgdisplay: 'N', YCSL: '0' },
    operation: 'SO_PUB_SOMX',
    request: {
      ...{ ...firstPage, SOID: 'XS260003', REMOVESOXHLIST: '3', WLID: '', WLMC: '', WLGG: '', WLZL: '', WLLB: '', YCSL: '0' },
    },
    ticks: [0, 2],
    answer: { type: 'SOMX', ID: '2,5', SOMX: [{ RESULT: 'Y' }, { SOMX_SOXH: '2' }, { SOMX_SOXH: '4' }, { SOMX_SOXH: '5' }] },
  },
  {
    page: 'selmultiBXDDY',
    extras: { KJDWID: '01' },
    operation: 'DLG_BXDDY_RUN',
    request: { ...firstPage, KJDWID: '01', MC: '', ID: '' },
    ticks: [1, 0],
    answer: { type: 'BXDDY', ID: 'BX011,BX012', MSG: '差旅费,业务招待费' },
  },
  {
    page: 'SelSODD',
    extras: { defZT: 'F', bReadonly: 'Y', curKJDWID: '01' },
    operation: 'NT_GETCXSO',
    request: {
      ...{
        ...firstPage,
        KJDWID: '',
        SOID: '',
        LLDID: '',
        KHID: '',
        KHXX: '',
        XMXX: '',
        XTXX: '',
        ZDKH: '',
        SOZT: 'F',
        CJRQS: '',
        CJRQE: '',
      },
      CURKJDWID: '01',
    },
    ticks: [0],
    answer: { type: 'SelSODD', ID: 'XS260005', MSG: 'XS260005', KHID: 'KH10009', KHMC: '周涛' },
  },
  {
    page: 'SelSO',
    extras: { KHID: 'KH10006', SOLX: 'L', KJDWID: '02' },
    operation: 'DLG_SELSODD_RUN',
    request: {
      ...{ ...firstPage, KJDWID: '', SOID: '', LLDID: '', KHID: 'KH10006', KHXX: '', XMXX: '', GCXT: '', ZT: '', KSRQ: '', JSRQ: '' },
      ...{ KJDWIDPASS: '02', KHIDPASS: 'KH10006', SOLX: 'L', WHERE: '' },
    },
    ticks: [0],
    answer: { type: 'SelSO', ID: 'XS260002', KHID: 'KH10006', KHMC: '杨海燕' },
  },
  {
    page: 'selkhyxdj',
    extras: { KJDWID: '01' },
    operation: 'NT_GETCXKHYXDJ',
    request: { PAGEINDEX: '1', PAGESIZE: '5', LLDID: '', KHID: '', KHXX: '', BMID: '', KJDWID: '01' },
    ticks: [1],
    answer: { type: 'KHYXDJ', ID: 'YX260002', MSG: 'YX260002' },
  },
  {
    page: 'selzskfl',
    extras: { sMulti: 'N' },
    operation: 'SYS_DOOPENDATA',
    request: { TYPE: 'OPEN', TABLENAME: 'ZSKFL', FIELDNAME: 'ZSKFL_ID, ZSKFL_FL, ZSKFL_MJBZ, ZSKFL_SJID', WHERE: '', ORDER: 'ZSKFL_ID' },
    ticks: [0, 1],
    answer: { type: 'ZSKFL', ID: '40', MSG: '销售话术' },
  },
  {
    page: 'selwebdatamui',
    extras: { sType: 'PP', sTABLENAME: 'U_PPWH', sFIELDNAME: 'U_PPWH_ID as ID, U_PPWH_NAME as MSG', sWHERE: '{"U_PPWH_TYBZ":"Y"}' },
    operation: 'SYS_DOOPENDATA',
    request: {
      ...{ TYPE: 'OPEN', TABLENAME: 'U_PPWH', FIELDNAME: 'U_PPWH_ID as ID, U_PPWH_NAME as MSG', WHERE: { U_PPWH_TYBZ: 'Y' }, ORDER: '' },
    },
    ticks: [0],
    answer: { type: 'PP', ID: ['TM'], MSG: ['天木(停产)'] },
  },
]

test.each(cases)('$page asks for its rows and answers the choice', async ({ page, extras, operation, request, ticks, answer }) => {
  const choice = await pickFrom(`html/pub/${page}`, extras, async (picker) => {
    await done(picker)
    for (const position of ticks) await tick(picker, position)
    await done(picker)
  })
  const { CON: _, ...sent } = sentTo(operation)[0]
  expect(sent).toEqual(request)
  expect(choice).toMatchObject(answer)
})
