/** The client's side of the server's workflow engine. */
import { ask } from './ask'
import type { Row } from './values'

export const tavowf = {
  /** What the user may do with a document's workflow instance. */
  async GetWFMenuRight(WFID: string, WFINST: string): Promise<Row | undefined> {
    return (await ask('WF_GETWFMENURIGHT', { WFID, WFINST: String(WFINST) }, { box: false, prefix: '获取权限失败:' }))?.[0]
  },
}
