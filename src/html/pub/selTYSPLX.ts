import { defineChoice } from '@/kit'
import { ask } from '@/logic/ask'

/** Kinds of general approvals; `KZMC` is the caption of the value that a kind asks for besides. */
export default defineChoice(() => ({
  title: '选择审批类型',
  type: 'SELTYSPLX',
  async items() {
    const rows = await ask('OA_GETTYSPLXLIST', [])
    return rows?.map((row) => ({ id: row.TYSPLX_ID, text: row.TYSPLX_MC, row }))
  },
  answer: ([{ row }]) => ({ KZMC: row!.TYSPLX_KZ }),
}))
