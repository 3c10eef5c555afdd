/*
 * Lets engineers and supervisors, with their shares, be assigned to the rows of a crew. TYPE,
 * which is EDIT unless given, decides between a blank row with default shares and the rows that
 * exist already, and goes back with the answer. A row needs at least one of the two persons.
 */
import { crewLineNames, crewMembers, nobody, person, share, somebody } from '@/features/taskSteps/crew'
import { defineLineEditor } from '@/kit'

/** The crew rows of a dispatch: one new row, or those handed over. */
export default defineLineEditor(({ extra }) => {
  const TYPE = extra('TYPE', 'EDIT')
  const adding = TYPE === 'ADD'
  return {
    title: '派工明细',
    names: crewLineNames,
    lines: adding ? [{ XH: '1', ...nobody, RYJSBL: extra('RYJSBLDEF', '0'), JLJSBL: extra('JLJSBLDEF', '0') }] : undefined,
    heading: ({ XH }) => (adding ? '' : `序号  |  ${XH}`),
    // While adding, the single row cannot be removed.
    locked: () => adding,
    fields: [
      person('RY', '工程人员', ({ values }) => ({ sKJDWIDLIST: '', sLX: `RY${values.XH}` })),
      { ...share('RY'), kind: 'number' },
      person('JL', '监理人员', ({ values }) => ({ sKJDWIDLIST: '', sJLBZ: 'Y', sLX: `JL${values.XH}` })),
      { ...share('JL'), kind: 'number' },
    ],
    checks: (form) => [somebody(form, '工程人员与监理人员不允许同时为空！')],
    members: `XH ${crewMembers}`,
    numbers: 'RYJSBL JLJSBL',
    answer: { TYPE },
  }
})
