/** A crew row names a worker ("RY") and a supervisor ("JL"), each with a share of the settlement. */
import { reactive } from 'vue'
import { ask } from '@/logic/ask'
import { relyOn } from '@/logic/needs'
import { textOf, type Row } from '@/logic/values'
import type { Check, Field, Form, LineNames } from '@/kit'

type Role = 'RY' | 'JL'

export const crewMembers = 'RYID RYMC RYDH RYJSBL JLID JLMC JLDH JLJSBL'
export const crewLineNames: LineNames = ['EDITINF', 'editID', 'delID']
/** What a form holds of the persons before any is chosen. */
export const nobody = { RYMC: '', RYDH: '', JLMC: '', JLDH: '' }

/** Choosing a person also gives the form their name and phone. `extras` tell the picker who is wanted. */
export const person = (role: Role, label: string, extras: (form: Form) => Row): Field => ({
  name: `${role}ID`,
  label,
  from: [`${role}ID`, `${role}MC`],
  pick: (form) => ['html/pub/selRYJBXX', { sRYLX: '2', ...extras(form) }],
  picked: ({ MSG, RYDH }, form) => form.setAll({ [`${role}MC`]: MSG, [`${role}DH`]: RYDH }),
  empties: `${role}MC ${role}DH`,
})

export const share = (role: Role): Field => ({
  name: `${role}JSBL`,
  label: role === 'RY' ? '人员结算比例(%)' : '监理结算比例(%)',
  decimal: true,
  untrimmed: true,
})

export const somebody = (form: Form, message = '请选择项目人员或工程监理！'): Check => [
  () => !form.text('RYID') && !form.text('JLID'),
  message,
  'RYID',
]

/** The shares that the server proposes, and may forbid to change. */
export function useProposedShares() {
  const proposal = reactive({ fixed: false })
  let latest: unknown
  return {
    field: (role: Role): Field => ({ ...share(role), locked: () => proposal.fixed }),
    propose(form: Form, members: Row) {
      latest = members
      const typed = { ...form.values }
      async function take() {
        const [row] = (await ask('NT_SETJSBLBYPG', members)) ?? []
        if (latest !== members) return true
        if (!row) return false
        proposal.fixed = row.READONLY === 'Y'
        // What was typed since the question stays, unless it may not be changed.
        for (const share of ['RYJSBL', 'JLJSBL'])
          if (proposal.fixed || form.values[share] === typed[share]) form.set(share, textOf(row[share]))
        return true
      }
      void relyOn(take, { optional: true })
    },
  }
}
