/** What the forms of all kinds of customers share. */
import { retailClasses } from '@/logic/SO/SO_KHWH/customer'
import { today, unpadded } from '@/logic/values'
import type { Check, Field, Form, Source } from '@/kit'

/** Where the defaults of a new customer name its company and department. */
export const startOwner: Record<string, Source> = { KJDWID: ['KJDWID', 'KJDWJC'], BMID: ['BMID', 'BMMC'] }

export const customerClass: Field = { name: 'FL', label: '客户分类', star: true, from: ['KH_FL', 'KHFL_FLMC'], lookUp: retailClasses }
/** Offers the campaigns that run today. */
export const campaignField = (): Field => ({
  name: 'YXHD',
  label: '营销活动',
  from: ['KH_YXHD', 'U_SCHDSQ_HDMC'],
  pick: ['html/pub/selYXHD', { DDRQ: unpadded(today()) }],
})

/** A point picked on the map: its text is the field `MAPDZ`, and its degrees go to the form's members of these names. */
export const positionField = (label: string, longitude: string, latitude: string): Field => ({
  name: 'MAPDZ',
  label,
  pick: ['html/pub/selposition'],
  empties: `${longitude} ${latitude}`,
  picked({ MAPJD, MAPWD, MAPDZ }, form) {
    form.setAll({ MAPDZ, [longitude]: MAPJD, [latitude]: MAPWD })
  },
})

/** Tells whether one of some fields ("TEL TEL1") has another value than now. */
export function changesOf(form: Form) {
  const before = { ...form.values }
  return (names: string) => names.split(' ').some((name) => form.values[name] !== before[name])
}

/** A field that is needed only in some cases. */
export const needed = (form: Form, name: string, when: boolean, message: string): Check => [() => when && !form.text(name), message, name]

/** A field that, unless it is empty, has this form. */
export const shaped = (form: Form, name: string, pattern: RegExp, message: string): Check => [
  () => form.text(name) && !pattern.test(form.text(name)),
  message,
  name,
]

/** A picked field needs both its id and its text. */
export const mustBePicked = (form: Form, name: string, message: string): Check => [
  () => !form.text(name) || !form.shown(name),
  message,
  name,
]

/** A stored code that its look-up no longer offers is dropped, so that the user has to choose anew. */
export function onlyOffered(form: Form, name: string, message: string): Check {
  void form.ready.then(() => form.rows(name).length && !form.row(name) && form.clear(name))
  return [() => !form.row(name), message, name]
}
