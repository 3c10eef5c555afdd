/** The staff of one category of positions, by store and by position. */
import { textOf, type Row } from '@/logic/values'
import { defineReport, defineReportFrame, type Level } from '@/kit'
import { measure } from './parts'

const facts = [measure('人数', 'SL')]
const positions = (members: Row): Level => ({ operation: 'CAR_RYLX_RUN', members, heading: 'RSGWSZ_MC', facts })

/** Categories that follow each other and whose ids begin alike are one group, named as its first is before the bracket. */
export function categoryGroups(rows: Row[]) {
  const groups: { initial: string; caption: string; categories: Row[] }[] = []
  for (const row of rows) {
    const initial = textOf(row.RSGWFL_FLID).charAt(0)
    if (groups.at(-1)?.initial !== initial) groups.push({ initial, caption: textOf(row.RSGWFL_FLMC).split('(')[0], categories: [] })
    groups.at(-1)!.categories.push(row)
  }
  return groups
}

export const headcount = {
  top: defineReportFrame({ title: '人员' }),

  category: defineReportFrame({ named: 'sFLMC', title: '', hands: 'sFLID sFLMC', tabs: { ryview_md: '门店分类', ryview_lx: '业务类型' } }),
  stores: defineReport(({ extra }) => ({
    operation: 'CAR_RYV_RUN',
    members: { FLID: extra('xFLID') },
    heading: 'KJDW_JC',
    facts,
    arrow: () => false,
    next: (row) => ['ryedit', { sKJDWID: row.KJDW_KJDWID, sKJDWMC: row.KJDW_JC, sFLID: extra('xFLID'), sFLMC: extra('xFLMC') }],
  })),
  positions: defineReport(({ extra }) => positions({ FLID: extra('xFLID') })),

  store: defineReportFrame({ named: 'sKJDWMC sFLMC', title: '', hands: 'sKJDWID sFLID' }),
  positionsOfStore: defineReport(({ extra }) => positions({ KJDW: extra('xKJDWID'), FLID: extra('xFLID') })),
}
