/*
 * Extras for expense claims, bulletins, approvals and a seal request. Constants near the top are
 * shared by several pages, so one change to an id moves all pages that use it. Editors of claims
 * and the seal request get functions, which ask the server when called and not on import.
 */
import { ask, askReply } from '@/logic/ask'
import type { Openings } from '../openings'

/** The first claim of each version. */
const [first, second] = ['BX260001', 'BX260011']
/**
 * The outer call fixes operation and claim at import; the returned function sends the request when
 * called.
 */
const edited = (operation: string, BXID: string) => async () => ({ TYPE: 'EDIT', FYBX: await askReply(operation, { BXID }) })
/**
 * Its dates also fill the period of `feiyongbaoxiaoadd2`: from 2026-03-02 to 2026-03-04.
 */
const line = { XH: '1', FYXMID: '0112', XMMC: '住宿费', FYMXJE: '680', FFYMXRQ: '2026-03-02', LFYMXRQ: '2026-03-04', MXBZ: '' }

const bulletin = { GGID: 'GG260003' }
const approval = { SPID: 'SP260007' }
async function sealRequest() {
  // Reads the first row alone, so an empty reply throws here.
  const [{ TYSP_WFID: WFID, TYSP_WFINST: WFINST }] = (await ask('ER_TYSPYY_VIEW', { XH: 'YY260002' }))!
  return { WFID, WFINST }
}

export default {
  'html/ER/ER_FYBXWH/feiyongbaoxiaoview': { extras: { sBXID: first } },
  'html/ER/ER_FYBXWH/FYBXWH': { extras: edited('ER_FYBXWH_VIEW', first) },
  'html/ER/ER_FYBXWH/FYBXMX_EDIT': { extras: { sWLXX: JSON.stringify([line]) } },
  'html/ER/ER_FYBXWHNEW/feiyongbaoxiaoview': { extras: { sBXID: second } },
  'html/ER/ER_FYBXWHNEW/FYBXWH': { extras: edited('ER_FYBXWHNEW_VIEW', second) },
  'html/oa/feiyongbaoxiaoadd2': { extras: { sBXDLX: 'BX011', sFSKSRQ: line.FFYMXRQ, sFSJSRQ: line.LFYMXRQ } },
  'html/oa/dzggview': { extras: bulletin },
  'html/oa/dzgglljl': { extras: bulletin },
  'html/oa/ggfbview': { extras: bulletin },
  'html/oa/ggfbedit': { extras: { ...bulletin, SAVETYPE: 'EDIT' } },
  'html/oa/tyspview': { extras: approval },
  'html/oa/tyspedit': { extras: { ...approval, SAVETYPE: 'EDIT' } },
  'html/oa/tyspyyview': { extras: sealRequest },
  'html/sys/tongshiquanpl': { extras: { TSQID: '1', TOID: 'SALES', TONAME: '张伟' } },
} satisfies Openings
