/** Descriptions of the generic pickers, as a field's `pick` or `page.pick` take them; and the conditions that go with them. */
import type { Values } from '@/platform/windows'

/** Column conditions as the server compares them: a value, an id list or permission code, or one of these forms. */
export type Condition = Record<string, string | { not: string } | { in: string[] } | { like: string }>
export const where = (condition: Condition) => JSON.stringify(condition)

/** The companies that the user may use. */
export const permittedCompanies = where({ KJDW_KJDWID: 'ZWTU026' })
export const company: [string, Values] = ['html/pub/selKJDW', { sWHERE: permittedCompanies }]

/** Rows of a table: `fields` names the columns "as ID" and "as MSG". */
export function tableChoice(
  title: string,
  table: string,
  fields: string,
  condition: Condition | '' = '',
  order = '',
  many = false,
): [string, Values] {
  const extras = {
    sTitle: title,
    sReEvent: 'reevent',
    sType: table,
    sTABLENAME: table,
    sFIELDNAME: fields,
    sWHERE: condition && where(condition),
    sORDER: order,
  }
  return [many ? 'html/pub/selwebdatamui' : 'html/pub/selwebdata', extras]
}

/** A fixed list: codes and captions, each joined by ",". */
export function fixedChoice(title: string, codes: string, captions: string, one = false): [string, Values] {
  return [
    one ? 'html/pub/selconditionradio' : 'html/pub/selcondition',
    { sTitle: title, sReEvent: 'reevent', sType: '', sID: codes, sMSG: captions },
  ]
}
