/** The form of the ordinary registration: its rows, what they start with, and how they open, close and fill one another. */
import { computed, reactive, ref, shallowRef, watch } from 'vue'
import { isYes } from '@/logic/ask'
import { closedControls, dispatch, dispatched, gradesOffered } from '@/logic/CC/CC_KHBB/access'
import * as khbb from '@/logic/CC/CC_KHBB/khbb'
import { openTable, ownUser } from '@/logic/choices'
import { textFor } from '@/logic/conditions'
import { relyOn } from '@/logic/needs'
import { getCurUser } from '@/logic/records'
import { useParameters } from '@/logic/tavopub'
import { textOf, type Row } from '@/logic/values'
import { toast } from '@/platform/dialogs'
import { blankWithout, useForm, usePage, type Choice, type Field, type Form, type PickerCall, type Source } from '@/kit'
import { campaignField, changesOf } from '../customers/fields'
import * as shared from './fields'

/** What a registration takes over from a referral. */
const fromReferral: Record<string, Source> = {
  TYKHXH: 'TYKH_TYXH',
  MC: 'TYKH_MC',
  MOBILE: 'TYKH_TEL',
  TEL: 'TYKH_TEL1',
  DQ: ['TYKH_DQID', 'KHDQ_DQMC'],
  XQ: ['TYKH_XQ', 'U_XQWH_MC'],
  NO: 'TYKH_NO',
  UNIT: 'TYKH_UNIT',
  ROOM: 'TYKH_ROOM',
  TZRYID: ['TYKH_TZRYID', 'TZRYMC'],
  TXYID: ['TYKH_TXYID', 'TYKH_TXY'],
  XXLY: ['TYKH_XXLY', 'U_XXLY_MC'],
  TDR: ['TYKH_TDR', 'TDRMC'],
  XTXX: ['TYKH_XTXX', 'XTMC'],
}

/**
 * Builds the form in an order that matters: the records and settings come first, then the rows
 * whose callbacks use `form`, then the form itself, and last its starting values. The callbacks
 * may name `form` before it is declared because they run only later.
 */
export function useRegistrationForm() {
  const page = usePage()
  const { userid, kjdwid } = getCurUser()
  // Read once, so that the record's age and whatever the caller derives from the returned `now`
  // rest on the same moment.
  const now = Date.now()
  const editing = page.extra('TYPE') === 'EDIT'
  const view: Row = (editing && isYes(page.extras.KH) && page.extras.KH[1]) || {}
  const stored = khbb.firstRow(view.KH) ?? {}
  const home = khbb.firstRow(view.KHDZ) ?? {}
  // Left out of an edit, where it would overwrite stored values.
  const referral: Row | undefined = editing ? undefined : page.extras.KHBB?.[1]
  const defaults: Row = page.extras.jSONDEF?.[1] ?? {}
  const RYSX = textOf(editing ? stored.RYSX : defaults.RYSX)
  const hours = khbb.hoursSince(stored.U_KH_CJSJ, now)

  const me = ownUser()
  // The department that goes with the user's role: the sales department for `CJ`, otherwise the
  // expansion department.
  const storedDepartment = RYSX === 'CJ' ? { ID: stored.U_KH_BMID, MSG: stored.BMMC } : { ID: stored.KH_TZBMID, MSG: stored.TZBMMC }
  const myDepartment = editing ? storedDepartment : { ID: defaults.BMID, MSG: defaults.BMMC }

  /** Until they have come, and when they don't, the rules hold with their defaults. */
  const settings = useParameters('OQ00000641;OQ00000638;OQ00000639;ZWTU029;OQ00000687;OQ00000696;OQ00000640;OQ00000727')
  // Computed because the parameters arrive later; rows can therefore close after the form is
  // already open.
  const closed = computed(() => closedControls({ RYSX, editing, hours, onePerson: stored.KH_TZRYID === stored.KH_TXYID }, settings))
  /** What the user's own choices have opened (true) or closed since. */
  const opened = reactive<Record<string, boolean | undefined>>({})
  /** The closing grade has followed the expansion grade to D. */
  const coupled = ref(false)
  /** The blank entry keeps the type chosen before. */
  const dispatchType = shallowRef<Row>({})
  // Without an argument it judges the type in force; `barred` passes a candidate from the table
  // instead.
  const rotates = (type = dispatchType.value) => textOf(type.PDLX_PDFS) === dispatch.rotation

  // The first rule that applies wins: the coupling of the grades, then rotation, which closes the
  // closer unless one of two parameters is `Y`, then the user's own choices, and last the
  // settings. With `opened.TXYID` false the row is closed even if `closed` lacks it; with
  // undefined, `closed` decides.
  function locked(name: string) {
    if (name === 'KHDJ' && coupled.value) return true
    if (name === 'TXYID' && rotates() && settings.OQ00000696 !== 'Y' && settings.OQ00000639 !== 'Y') return true
    return !(opened[name] ?? !closed.value.has(name))
  }

  // The closer and the department depend on the type, so both are emptied first, even when the
  // blank entry is chosen. A type that says nothing about `pickable` leaves the closer's row as
  // open or closed as it was.
  function dispatchChosen() {
    form.clear('BMID', 'TXYID')
    const type = form.row('PDLX')
    if (!type) return
    const { self, pickable } = dispatched(RYSX, textOf(type.PDLX_PDFS))
    opened.TXYID = pickable ?? opened.TXYID
    if (self) closeMyself()
  }
  function closeMyself() {
    form.set('BMID', myDepartment)
    form.set('TXYID', me)
  }
  // The department follows the closer. When customer service picks itself, the closing grade
  // opens; `coupled` has to be reset too, because `locked` looks at it before it looks at
  // `opened`.
  function closerChosen({ ID, BMID, BMMC, again }: Choice) {
    form.setAll({ BMID: { ID: BMID, MSG: BMMC } }, again)
    if (RYSX !== 'KF' || ID !== userid) return
    opened.KHDJ = true
    coupled.value = false
  }
  /** Leaving D undoes the coupling; otherwise A and B could never be saved again. */
  function expansionGraded() {
    // The old coupling must be undone before the new one is judged, since it left KHDJ at D. With
    // both grades at B, choosing D for TZKHDJ moves KHDJ to D as well; going on to A puts KHDJ
    // back to B. A closing grade of A is never coupled.
    if (coupled.value) form.set('KHDJ', 'B')
    coupled.value = form.values.TZKHDJ === 'D' && form.values.KHDJ === 'B'
    if (coupled.value) form.set('KHDJ', 'D')
  }
  // Where a closer is also the expander, one grade serves both rows: the expansion grade copies it
  // and closes.
  function closingGraded() {
    if (RYSX !== 'CJ' || form.values.TZRYID !== form.values.TXYID) return
    form.set('TZKHDJ', form.values.KHDJ)
    opened.TZKHDJ = false
  }

  // Gives no picker without a branch, only the message. `asksForBranch` keeps the rows tappable so
  // that this message can be reached.
  function staff(side: string, LX: string, WHERE: string): PickerCall | undefined {
    if (form.text('FBID')) return ['html/pub/selXSYXX', { RYSX: side, LX, WHERE: textFor.selXSYXX(WHERE) }]
    toast('分部不允许为空!')
  }
  // While no type has been chosen, `dispatchType` is empty and the house type alone decides.
  const bigHouse = () => form.values.FWLX === 'D' && dispatchType.value.PDLX_FWLX !== 'Y'
  /** Closers take no turns, and only they and customer service can close what they have found themselves. */
  const barred = (type: Row) => (RYSX === 'CJ' ? rotates(type) : RYSX !== 'KF' && textOf(type.PDLX_PDFS) === dispatch.self)
  // An edit is offered the barred types too, so its stored type stays in the list. A failed
  // reading stays undefined instead of becoming an empty list.
  const dispatchTypes = async () =>
    (await openTable('PDLX', 'PDLX_ID,PDLX_MC,PDLX_PDFS,PDLX_FWLX', { PDLX_TYBZ: 'N' }, 'PDLX_ID'))?.filter(
      (type) => editing || !barred(type),
    )

  const validityOfB = ref(0)
  async function readValidity() {
    const rows = await openTable('KHDJ', 'KHDJ_ID,KHDJ_MC,KHDJ_YXQ', { KHDJ_TYBZ: 'N', KHDJ_WBBZ: 'N' }, 'KHDJ_ID')
    validityOfB.value = Number.parseInt(rows?.find(({ KHDJ_ID }) => KHDJ_ID === 'B')?.KHDJ_YXQ) || 0
    // Tells whether the table could be read. A table without a B row, or with no number in it,
    // still counts as read and leaves the validity at 0.
    return !!rows
  }
  void relyOn(readValidity, { optional: true })
  /** A select's entries, with its value among them whatever that is: an edit loses no stored code. */
  const withValue = (name: string, entries: [string, string][]): [string, string][] =>
    entries.some(([code]) => code === form.values[name]) || !form.values[name]
      ? entries
      : [...entries, [form.values[name], form.values[name]]]
  // A new registration is graded as if it came from B, an edit from its stored grade. `options` is
  // a function, so the list follows once the validity has been read, and `withValue` keeps a grade
  // set by the coupling in it.
  function grade(name: string, label: string, typed: () => void): Field {
    const offered = () => gradesOffered(editing ? stored[`KH_${name}`] : 'B', hours / 24, validityOfB.value)
    const options = () =>
      withValue(
        name,
        offered().map((letter) => [letter, letter]),
      )
    return { name, label, star: true, kind: 'select', value: 'B', from: `KH_${name}`, options, typed }
  }

  // The aliases `KHBZ` and `ZDTDR` are the names that `sourceAndReferrer` reads from the chosen
  // row; under other names the referrer's kind and need would be lost.
  const { source, referrer, referrerCheck } = shared.sourceAndReferrer(shared.leafSources(', U_XXLY_KH as KHBZ, U_XXLY_ZDTDR as ZDTDR'), {
    fromCustomer: (referral ?? stored).U_XXLY_KH === 'Y',
    // An empty parameter counts as `N` and limits the brokers to the user's own; any other value
    // passes false instead of the user. It is read when the picker opens, by when the settings may
    // have come.
    brokers: () => ['html/pub/selTDR', { WHERE: textFor.selTDR(khbb.brokersOf(textOf(settings.ZWTU029, 'N') === 'N' && userid)) }],
    customers: () => [
      'html/pub/selkh',
      { CSlist: 'ZWTU026', WHERE: textFor.selkh(settings.OQ00000727 === 'Y' ? '' : khbb.customersOf(userid)) },
    ],
    shown: 'KHDZ',
  })

  // These names are also the keys of `locked`, `opened`, `fromReferral` and `together`, so a
  // renamed row must be renamed there as well.
  const fields: Field[] = [
    {
      name: 'TZRYID',
      label: '拓展人员',
      star: true,
      from: ['KH_TZRYID', 'TZRYMC'],
      pick: ({ values }) => staff('TZ', 'TZ', khbb.staffOf(values.FBID)),
    },
    {
      name: 'TZBMID',
      label: '拓展部门',
      star: true,
      from: ['KH_TZBMID', 'TZBMMC'],
      pick: ({ values }) => shared.retailDepartment(values.KJDWID, 'TZ'),
    },
    { ...shared.customerClass, blank: editing ? blankWithout(stored.KH_FL) : undefined },
    shared.customerName,
    { name: 'MOBILE', label: '手机号', kind: 'phone', star: true, from: 'KH_MOBILE' },
    { name: 'TEL', label: '手机号(二)', kind: 'phone', from: 'KH_TEL' },
    { name: 'TEL2', label: '手机号(三)', kind: 'phone', from: 'KH_TEL2' },
    { name: 'WX', label: '微信', from: 'KH_WX' },
    shared.community(khbb.shortRegion),
    {
      ...shared.region,
      pick: ['html/pub/seldq', { WZDQ: 'Y' }],
      // Only the shown name is shortened; the key stays as picked.
      picked({ ID, MSG }) {
        form.set('DQ', { ID, MSG: khbb.shortRegion(MSG) })
      },
    },
    shared.door('NO', khbb.typedBuilding),
    { ...shared.door('UNIT'), hidden: true },
    shared.door('ROOM', khbb.typedRoom),
    { ...shared.houseKind, star: true },
    { ...shared.layout, blank: editing ? blankWithout(home.U_KHDZ_HX) : undefined },
    shared.systems,
    campaignField(),
    source,
    shared.sourceNote,
    referrer,
    grade('TZKHDJ', '拓展客户等级', expansionGraded),
    grade('KHDJ', '成交客户等级', closingGraded),
    { name: 'DDYX', label: '是否到店信息', value: 'N', from: 'KH_DDYX', ...shared.select(khbb.flags) },
    {
      name: 'PDLX',
      label: '派单类型',
      star: true,
      from: ['KH_PDLX', 'PDLX_MC'],
      lookUp: [dispatchTypes, 'PDLX_ID', 'PDLX_MC'],
      blank: '',
      typed: dispatchChosen,
    },
    {
      name: 'FBID',
      label: '分部',
      star: true,
      from: 'KH_FBID',
      kind: 'select',
      options: () => withValue('FBID', khbb.branches),
      blank: '',
      // Closers are picked by branch, so another branch makes the chosen closer and department
      // void.
      typed() {
        form.clear('BMID', 'TXYID')
        // The type that he has chosen here made him the closer, and closed the row.
        if (opened.TXYID === false && dispatched(RYSX, textOf(dispatchType.value.PDLX_PDFS)).self) closeMyself()
      },
    },
    {
      name: 'TXYID',
      label: '成交人员',
      star: true,
      from: ['KH_TXYID', 'KH_TXY'],
      pick: ({ values }) => staff('CJ+KFZJ', 'XS', khbb.closersOf(values.FBID, bigHouse(), values.TZRYID)),
      picked: closerChosen,
    },
    {
      name: 'BMID',
      label: '销售部门',
      star: true,
      from: ['U_KH_BMID', 'BMMC'],
      pick: ({ values }) => shared.retailDepartment(values.KJDWID, 'XS'),
    },
    shared.amount,
    shared.signingDate,
    shared.remark,
  ]
  /** Without a branch the two staff rows answer a tap by asking for one. */
  const asksForBranch = (name: string) => ['TZRYID', 'TXYID'].includes(name) && !form.values.FBID
  // `locked` is passed as a function because it depends on settings and choices that change while
  // the form is open. The second argument holds values without a row of their own; TYKHXH starts
  // empty and is filled from a referral.
  const form: Form = useForm(
    fields.map((field) => ({ ...field, locked: () => locked(field.name) && !asksForBranch(field.name) })),
    {
      KHID: stored.KH_KHID,
      KJDWID: textOf(stored.KH_KJDWID, kjdwid),
      ZDBZ: editing ? stored.KH_ZDBZ : 'N',
      TZZDBZ: editing ? stored.KH_ZDBZ_TZ : 'N',
      CJZDBZ: editing ? stored.KH_ZDBZ_CJ : 'N',
      WHSJOLD: stored.KH_WHSJ,
      DZ: stored.KH_DZ,
      TYKHXH: '',
      VFZDXXID: '',
    },
  )
  // Runs synchronously so that `locked` and the pickers see the new type at once. A blank choice
  // gives no row and is skipped.
  watch(
    () => form.row('PDLX'),
    (type) => type && (dispatchType.value = type),
    { flush: 'sync' },
  )

  // The head's region is only a fallback: where the address row has U_KHDZ_QY, it replaces KH_DQ.
  const record: Row = { U_KHDZ_QY: stored.KH_DQ, ...stored, ...home }
  if (editing) form.fill(record)
  else if (page.extras.jSONDEF) {
    form.set('TZRYID', me)
    form.set('TZBMID', myDepartment)
    if (RYSX === 'CJ') closeMyself()
    if (RYSX === 'CJ' && khbb.branches.some(([code]) => code === defaults.RYFB)) form.set('FBID', defaults.RYFB)
  }
  // Comes after the defaults, so a referral's expander replaces the user, who stays if it names
  // none. For a pair of columns the key decides: DQ is taken over only if TYKH_DQID has a value.
  if (referral) {
    // What it lacks stays as it is in every new registration.
    const given = Object.entries(fromReferral).filter(([, from]) => textOf(referral[[from].flat()[0]]))
    form.take(referral, Object.fromEntries(given))
  }
  if (editing) {
    // What the settings close when they come has its stored value again.
    watch(closed, (names, before) => {
      // Takes only rows that have just closed. If KHDJ was closed and TXYID now joins it, TXYID
      // alone is reset, and anything entered there in the meantime is dropped.
      const late = fields.filter(({ name }) => names.has(name) && !before.has(name))
      form.take(record, Object.fromEntries(late.map(({ name, from }) => [name, from])))
    })
  }

  const isChanged = changesOf(form)
  // Fields that are judged as one: changing only KHDJ makes `settled` false for TZKHDJ as well. A
  // name outside these groups is judged alone.
  const together = ['PDLX TXYID BMID', 'XXLY TDR', 'TZKHDJ KHDJ']
  /** An edit judges only what it changes, and what goes with it: all else could be stored. */
  const settled = (name: string) => editing && !isChanged(together.find((names) => names.split(' ').includes(name)) ?? name)
  return { form, home, editing, RYSX, now, settings, locked, settled, rotates, referrerCheck }
}
