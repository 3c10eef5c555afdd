/*
 * Opens the field work pages on fixed positions, fixed visits or records searched for at opening
 * time. The two visit editors receive a whole reply under the name KHBFID, where one would expect
 * a key. The lists ending in _sub have entries because their frames have none, and without them
 * they would be opened with no extras.
 */
import { ask, askReply, con } from '@/logic/ask'
import { tavosys } from '@/logic/tavosys'
import type { Openings } from '../openings'

const stored = { PASS_JD: '121.4412', PASS_WD: '31.1905', PASS_DZ: '上海市徐汇区天钥桥路188弄翠湖天地' }
/**
 * The same place as stored, but with numbers for the coordinates and under other names; change
 * both together.
 */
const fix = { Add: stored.PASS_DZ, latitude: 31.1905, longitude: 121.4412 }
const [KHBFID, WCBFID] = ['BF260001', 'WC260001']
const visit = async () => ({ TYPE: 'EDIT', KHBFID: await askReply('BS_KHBF_VIEW', con({ KHBFID })) })

/**
 * Needs a logged-in user, whose own rows it asks for. It takes the first row in which the column
 * is filled, such as QDMX_TPLJ, and passes over null and empty text. If no row has one, the caller
 * fails as it reads the key.
 */
async function withPhotos(operation: string, column: string) {
  const rows = await ask(operation, { SBUSERID: tavosys.getCurUser().userid })
  return rows!.find((row) => row[column])!
}

export default {
  'html/pub/selnearposition': { extras: stored },
  'html/oa/qiandao_add': { extras: { ...fix, QDLX: 'D', OQ00000353: 'Y' } },
  'html/oa/wzsb_add': { extras: { ...fix, SBLX: 'M' } },
  'html/oa/qiandaoview': { extras: async () => ({ QDID: (await withPhotos('OA_GETQIANDAOLIST', 'QDMX_TPLJ')).QDMX_QDID }) },
  'html/oa/wzsbview': { extras: async () => ({ POSID: (await withPhotos('OA_GETUSERPOSLIST', 'USERPOS_TPLJ')).USERPOS_ID }) },
  'html/BS/BS_KHBF/khbfview': { extras: { sKHBFID: KHBFID } },
  'html/BS/BS_KHBF/khbfedit': { extras: visit },
  'html/BS/BS_GZRZ/gzrzview': { extras: { sKHBFID: KHBFID } },
  'html/BS/BS_GZRZ/gzrzedit': { extras: visit },
  'html/BS/BS_WCBF/wcbfview': { extras: { WCBFID } },
  'html/BS/BS_WCBF/wcbfedit': { extras: async () => ({ TYPE: 'EDIT', KHBFID: await askReply('BS_WCBF_VIEW', { BFID: WCBFID }) }) },
  'html/oa/qiandao_sub': { extras: { QDLX: 'D' } },
  'html/oa/DW_sub': { extras: { QDLX: 'D' } },
} satisfies Openings
