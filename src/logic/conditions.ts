/** Conditions on server tables, in the two forms that the server knows. Values get into a condition here and nowhere else. */

type Value = string | number
export type Columns = Record<string, Value | Value[]>
/** Columns with their values, or a finished text, which travels unchanged. */
export type Condition = Columns | string

/** The JSON form: every column equals its value, or one of its list. */
export function where(wanted: Condition) {
  if (typeof wanted === 'string') return wanted
  const members = Object.entries(wanted).map(([column, value]) =>
    Array.isArray(value) ? [`${column}@@forin`, value.join(',')] : [column, value],
  )
  return JSON.stringify(Object.fromEntries(members))
}

const quoted = (value: Value | undefined) => `'${String(value ?? '').replace(/'/g, "''")}'`
const listed = (values: Value[]) => `(${values.map(quoted).join(',') || quoted('')})`

/** The text form, as a template whose values are quoted: condition`SO_XMID = ${id} AND SO_ZT IN ${states}`. */
export const condition = (texts: TemplateStringsArray, ...values: (Value | Value[] | undefined)[]) =>
  values.reduce<string>((text, value, index) => text + (Array.isArray(value) ? listed(value) : quoted(value)) + texts[index + 1], texts[0])

/** What `LIKE` needs to find a text anywhere in a column; wildcards in the text stand for themselves. */
export const containing = (text: string) => `%${text.replace(/[%_[]/g, '[$&]')}%`

/** All of these texts at once; an empty or missing one asks nothing. */
export const allOf = (...texts: (string | false | undefined)[]) =>
  texts.flatMap((text) => (text ? [/\bOR\b/i.test(text) ? `(${text})` : text] : [])).join(' AND ')

const alone = (text = '') => text
const behindAnd = (text = '') => text && `AND ${text}`
/** By picker, the one form in which its operation takes a text: some put it behind a condition of their own. Openers write the condition only. */
export const textFor = {
  selkh: behindAnd,
  SelSOBG: behindAnd,
  selKHTZ: behindAnd,
  selVFHT: behindAnd,
  SelSO: alone,
  selGCXM: alone,
  selTDR: alone,
  selXSYXX: alone,
}

/** `CON` of the department pickers: those in use, and of them those for retail, distribution or fit-out. */
export const departmentsInUse = {
  all: " BM_TYBZ <> 'Y'",
  retail: " BM_TYBZ <> 'Y' AND BM_LSBZ = 'Y' ",
  distribution: " BM_TYBZ <> 'Y' AND BM_FXBZ = 'Y' ",
  fitOut: " BM_TYBZ <> 'Y' AND BM_GZBM = 'Y' ",
}
/** `WHERE` of the material picker: no special materials. */
export const ordinaryMaterials = "AND ISNULL(WL_TSBZ,'') <> 'Y'"
/** `WHERE` of the community picker: those in use, of one region when it is given. */
export const communitiesInUse = (region = '') => allOf("U_XQWH_TYBZ = 'N'", region && condition`U_XQWH_KHDQ = ${region}`)
/** `WHERE` of the drawings: those of intentions that wait at no step of their process. */
export const settledIntentions = textFor.selKHTZ("ISNULL(U_KHYXDJ_WPID,'') IN ('','ZZZZ')")
