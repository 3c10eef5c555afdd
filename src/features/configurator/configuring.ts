/**
 * The configurator's requests for sections and lines. They run one after the other, each with the figures that those before
 * it have left, and without the waiting box: it would swallow the tap that ends the typing of an area.
 */
import { nextTick, shallowReactive } from 'vue'
import { toast } from '@/platform/dialogs'
import { noteChange } from '@/platform/inputs'
import { askEither, con, endNotice, isYes, refusalNotice } from '@/logic/ask'
import { defaultQuantity, defaultRequest, pickerExtras, type SetUp } from '@/logic/BJ/BJ_BJ/materials'
import { addLines, addSections, removeLines, roomList, type Quotation, type Section } from '@/logic/BJ/BJ_BJ/quotation'
import type { Row } from '@/logic/values'
import { usePage, type Form } from '@/kit'

export const sayRefusal = (reply: Row[]) => toast(refusalNotice(reply))
/** The rows of an answer; when there are none, the user has been told why. Undefined when none came, to a second try either. */
async function question(operation: string, members: Row, box = false) {
  const once = () => askEither(operation, con(members), { box })
  const reply = (await once()) ?? (await once())
  const rows = isYes(reply) ? reply.slice(1) : []
  if (reply && !rows.length) toast(isYes(reply) ? endNotice : refusalNotice(reply))
  return reply && rows
}

/**
 * Lines that come or go leave what the finger goes to next in its place: the box being typed in, or the section after the
 * one being matched. Whoever has scrolled up from there reads on undisturbed.
 */
async function inPlace(change: () => void) {
  const touched = document.activeElement!
  const matched = touched.matches('.quoted-name') && touched.closest('.quoted')
  const next = (matched && matched.nextElementSibling) || touched
  const topOf = (place: Element) => place.getBoundingClientRect().top
  const [start, place] = [touched, next].map(topOf)
  const scrolled = touched.closest('.body')?.scrollTop
  change()
  await nextTick()
  const page = touched.closest('.body')
  if (!page || start > page.getBoundingClientRect().bottom) return
  // Most browsers have already kept the place of whoever has scrolled down from there.
  if (start < topOf(page) && page.scrollTop !== scrolled) return
  page.scrollTop += topOf(next) - place
  // Many lines would take the matched section's name out of sight.
  if (matched && start >= topOf(page)) touched.scrollIntoView({ block: 'nearest' })
}

export function useConfiguring(quotation: Quotation, setUp: SetUp, customer: Form) {
  const page = usePage()
  let queue = Promise.resolve(true)
  /** By section number, its last request; it tells whether lines came. */
  const underWay = shallowReactive(new Map<number, Promise<boolean>>())
  /** By section, its last request if that got no answer. The lines may not fit, which the user is told at the next save. */
  const outdated = new Map<Section, string>()
  let told = false

  function inTurn({ ZBXH }: Section, request: () => Promise<boolean>) {
    noteChange(page.window)
    const turn = (queue = queue.then(request, request))
    underWay.set(ZBXH, turn)
    return turn.finally(() => underWay.get(ZBXH) === turn && underWay.delete(ZBXH))
  }

  async function linesFor(section: Section, operation: string, members: Row) {
    const rows = await question(operation, members)
    if (rows) outdated.delete(section)
    else {
      outdated.set(section, operation)
      told = false
    }
    return rows
  }

  /** A section's lines stay until the answer. They go even when no material fits: they were chosen for other figures. */
  async function takeDefault(section: Section) {
    const usual = defaultQuantity(quotation, section)
    const [line] = section.lines
    const former = line?.SL
    const rows = await linesFor(section, 'DLG_SELTCWL_RUN', defaultRequest(quotation, section, setUp, customer.text('KHDQID')))
    if (!rows) return false
    // A quantity typed meanwhile is meant for what comes, but only that of the first line: others may be metres of pipe.
    const SL = (line?.SL !== former && line?.SL) || usual
    const lines = rows.map((row) => ({ ...row, SL }))
    await inPlace(() => {
      removeLines(quotation, section, section.lines)
      addLines(quotation, section, lines)
    })
    return !!rows.length
  }
  /** With `after`, the section follows that room's default, and stays as it is when the room gets none. */
  function isgetfirstwl(section: Section, after?: Section): Promise<boolean> {
    // Whoever has only looked at an area keeps what the room has, unless its default was lost.
    const keeps = after?.lines.length && outdated.get(after) !== 'DLG_SELTCWL_RUN'
    const before = after && (underWay.get(after.ZBXH) ?? (keeps ? true : isgetfirstwl(after)))
    return inTurn(section, async () => (await before) !== false && takeDefault(section))
  }

  async function pickMaterials(section: Section) {
    const { WLID, WLXX } = (await page.pick<Row>('html/pub/selmultiTCWL', pickerExtras(quotation, section, setUp))) ?? {}
    if (!WLID) return
    await inTurn(section, async () => {
      const rows = await linesFor(section, 'DLG_SELTCWLMXBYWL_RUN', { WLID, WLXX, ...customer.members('KHID KHDQID') })
      if (rows) await inPlace(() => addLines(quotation, section, rows))
      return !!rows?.length
    })
  }

  async function loadSections(FJBZ: 'A' | 'Y', ID: string) {
    const rows = await question('BJ_SELPZ_RUN', { FJBZ, TYBZ: 'N', ID, BJXTID: setUp.BJXTID }, true)
    if (rows) addSections(quotation, rows, FJBZ === 'A' ? 'push' : 'unshift')
    return !!rows
  }
  async function addRooms() {
    const chosen = await page.pick('html/BJ/BJ_BJ/BJADD_SELPZ', { NOTINFJ: roomList(quotation) })
    if (!chosen?.ID) return
    noteChange(page.window)
    await loadSections('Y', chosen.ID)
  }

  /** Waits for the requests under way, and tells whether all lines have come. Those that are missing stop one save. */
  async function settled() {
    const complete = (await Promise.all(underWay.values())).every(Boolean)
    const missing = told ? '' : [...outdated.keys()].map(({ name }) => name).join('、')
    told = true
    if (missing) toast(`${missing}的物料未能更新，请核对后再保存！`)
    return complete && !missing
  }
  return { underWay, isgetfirstwl, pickMaterials, loadSections, addRooms, settled }
}
