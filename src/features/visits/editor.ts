/** What the editors of visits and of work logs do alike: both keep a whole visit with its photos. */
import { toast } from '@/platform/dialogs'
import { isYes, send } from '@/logic/ask'
import { visitHead } from '@/logic/BS/BS_KHBF/khbf'
import { ownDepartment } from '@/logic/choices'
import { datePart, today, type Row } from '@/logic/values'
import { photoMembers, storedPhotos, tavoimg, useForm, usePage, type Choice, type Field, type Form } from '@/kit'

/**
 * These names are both what a save sends and what `unseen` completes a form with, so a name added
 * here is read from its `KHBF_` column on every page that has no field for it.
 */
const head = 'ID XKHBZ KHID KHMC KHDH QY XQ UNIT NO ROOM KHDZ BFDXZW BFRQ BZ LOCATION BMID'

/** They belong to the customer that was visited. */
export const customerFields = 'KHID KHMC QY XQ NO UNIT ROOM KHDZ KHDH'

/** From the answer of the customer picker. */
export function takeCustomer(answer: Partial<Choice>, form: Form) {
  const { KHID, KHMC, NO, UNIT, ROOM, KHDZ, MOBILE } = answer
  form.setAll({ KHID, KHMC, NO, UNIT, ROOM, KHDZ, KHDH: MOBILE })
  form.take(answer, { QY: ['QY', 'QYMC'], XQ: ['XQ', 'XQMC'] })
}

export const whereAndWhen: Field[] = [
  {
    name: 'LOCATION',
    label: '定位',
    from: 'KHBF_LOCATION',
    star: true,
    pick: ['html/pub/location', { OBJ: 'PO' }],
    picked: ({ ID }, form) => form.set('LOCATION', ID),
  },
  { name: 'BFRQ', label: '拜访日期', from: 'BFRQ', star: true, kind: 'date' },
]
export const remark: Field[] = [{ name: 'BZ', label: '', from: 'KHBF_BZ', kind: 'area', lines: 4 }]

/** Members of the head that a page has no field for travel as they are stored. */
function unseen(fields: Field[]): Field[] {
  // `QY` and `XQ` are stored as a code and a text in separate columns. Both are needed, since the
  // save also passes on the texts that `form.shown` gives.
  const texts: Row = { QY: 'KHDQ_DQMC', XQ: 'U_XQWH_MC' }
  return head
    .split(' ')
    .filter((name) => !fields.some((field) => field.name === name))
    .map((name) => ({ name, label: '', hidden: true, from: texts[name] ? [`KHBF_${name}`, texts[name]] : `KHBF_${name}` }))
}

/** `more` names members that follow those of the head. */
export function useVisitEditor(fields: Field[], more = '') {
  const page = usePage()
  const editing = page.extra('TYPE') === 'EDIT'
  const stored: Row = (editing && isYes(page.extras.KHBFID) && page.extras.KHBFID[1]) || {}
  // A stored visit brings its own switches; a new one takes them from the page's extras.
  const { OQ00000294: fromGallery, OQ00000295: removesOlder } = editing ? stored : page.extras

  const form = useForm([...fields, ...unseen(fields)])
  if (editing) form.fill(stored)
  else {
    form.set('BFRQ', today())
    form.set('BMID', ownDepartment())
  }
  // This has to come before `storedPlace` is taken. Set later, the N would make an old visit
  // without `XKHBZ` look as if its place had changed.
  if (!form.values.XKHBZ) form.set('XKHBZ', 'N')
  const isNew = () => form.values.XKHBZ === 'Y'
  const place = () => JSON.stringify(form.members('XKHBZ QY XQ NO UNIT ROOM'))
  // For a new visit this is false, which no text equals, so its place counts as changed at every
  // save.
  const storedPlace = editing && place()

  const strip = tavoimg.init({
    imagemax: Infinity,
    perPick: 9,
    fixedOrder: true,
    onSite: true,
    ...(fromGallery === 'N' && { sources: ['拍照'] }),
    // A photo of an earlier day is locked unless `OQ00000295` is Y; one dated today is not,
    // whatever the switch says.
    locked: ({ date }) => removesOlder !== 'Y' && datePart(date) !== today(),
  })
  strip.add(storedPhotos(stored.KHBF_IMAGE))

  async function SaveBDO() {
    // A new customer has no number yet and must have a name; a known one is identified by the
    // number.
    const ready = form.passes([
      [() => isNew() && !form.text('KHMC'), '客户名称不允许为空！'],
      [() => !isNew() && !form.text('KHID'), '客户编码不允许为空！'],
      ['LOCATION', '定位不允许为空！'],
      ['BFRQ', '拜访日期不允许为空！'],
    ])
    if (!ready) return
    const [TYPE, verb] = editing ? ['EDIT', '修改'] : ['ADD', '新增']
    const values = form.members(`${head} ${more}`)
    const BDO = JSON.stringify([visitHead(values, form.shown('QY'), form.shown('XQ'), place() !== storedPlace)])
    const options = { box: false, prefix: `${verb}失败:`, failed: '保存失败' }
    // Without photos nothing is sent: `void` turns the toast into undefined, so `saved` is empty
    // and the page stays open with what was typed.
    const saved = await strip.saveImages((IMG) =>
      IMG.length ? send('SAVEKHBF', { ...photoMembers, TYPE, BDO, IMG }, IMG, options) : void toast('请添加图片！'),
    )
    if (!saved) return
    page.saved({}, `${verb}成功！`)
  }

  return { editing, stored, form, strip, SaveBDO }
}
