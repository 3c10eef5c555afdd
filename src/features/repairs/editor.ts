/** What the editors of both editions share: the record, the fields, their checks, the strip and the upload. */
import { sendReply } from '@/logic/ask'
import { company, ownUser } from '@/logic/choices'
import type { UploadFile } from '@/logic/request'
import { datePart, nestedRows, today, type Row } from '@/logic/values'
import { photoMembers, tavoimg, usePage, type Check, type Field } from '@/kit'

const most = 50

export const checks: Check[] = [
  ['KJDWID', '公司不允许为空！'],
  ['RQ', '报修日期不允许为空！'],
  ['KHMC', '客户名称不允许为空！'],
  ['KHDZ', '客户地址不允许为空！'],
  ['LXFS', '联系方式不允许为空！'],
  ['WTMS', '问题描述不允许为空！'],
  ['BXRID', '报修人不允许为空！'],
]

export function useRepairEditor(operation: string, settings: Parameters<typeof tavoimg.init>[0]) {
  const page = usePage()
  const editing = page.extra('TYPE') === 'EDIT'
  /** The edited request, or what a new one starts with. */
  const row = nestedRows(page.extras[editing ? 'GCBX' : 'jSONDEF'])[0] ?? {}

  const strip = tavoimg.init({
    imagemax: most,
    onSite: true,
    ...(row.OQ00000319 !== 'Y' && { sources: ['拍照'] }),
    locked: ({ date }) => row.OQ00000320 !== 'Y' && datePart(date) !== today(),
    tooManyText: () => `最多只能选择${most}张图片！`,
    ...settings,
  })

  /** The customer who was chosen last. Numbers repeat across companies, and he may be listed once for each of his addresses. */
  let last: Row = {}
  const fields = {
    key: { name: 'ID', label: '', hidden: true, from: 'GCBX_ID' },
    company: {
      name: 'KJDWID',
      label: '公司',
      star: true,
      pick: company,
      value: { ID: row.KJDWID, MSG: row.KJDWJC },
      from: ['GCBX_KJDWID', 'KJDW_JC'],
    },
    date: { name: 'RQ', label: '报修日期', star: true, kind: 'date', value: today(), from: 'GCBX_RQ' },
    /** Only a help to fill the customer in; the code is not saved. */
    code: {
      name: 'KHID',
      label: '客户编码',
      pick: ['html/pub/selkh', { GN: 'GCBX' }],
      picked({ KHID, KJDWID, KHMC, KHDZ, MOBILE, ...choice }, form) {
        const again = choice.again && KJDWID === last.KJDWID
        form.set('KHID', KHID)
        form.setAll({ KHMC, LXFS: MOBILE }, again)
        form.setAll({ KHDZ }, again && KHDZ === last.KHDZ)
        last = { KJDWID, KHDZ }
      },
    },
    name: { name: 'KHMC', label: '客户名称', star: true, from: 'GCBX_KHMC' },
    address: { name: 'KHDZ', label: '客户地址', star: true, from: 'GCBX_KHDZ' },
    contact: { name: 'LXFS', label: '联系方式', star: true, kind: 'phone', from: 'GCBX_LXFS' },
    reporter: {
      name: 'BXRID',
      label: '报修人',
      star: true,
      pick: ['html/pub/selUSERS'],
      value: ownUser(),
      from: ['GCBX_BXRID', 'BXRMC'],
    },
    problem: { name: 'WTMS', label: '问题描述', star: true, kind: 'area', from: 'GCBX_WTMS' },
  } satisfies Record<string, Field>

  /** `IMG` lists all that the request is to hold; `parts` are those of them that travel. */
  const upload = (BDO: string, IMG: UploadFile[], parts = IMG) =>
    sendReply(operation, { ...photoMembers, TYPE: editing ? 'EDIT' : 'ADD', BDO, IMG }, parts, {
      box: false,
      prefix: editing ? '修改失败:' : '新增失败:',
      failed: '保存失败',
    })

  return { editing, row, fields, strip, upload }
}
