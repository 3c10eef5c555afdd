/** The QVR edition: its saved head, and the actions that log a registration in and audit it. */
import { switchAt, type Row } from '../../values'

export const headMembers = 'KHID FL MC MOBILE DQ DZ XTXX XXLY XXLYSM TDR KJDWID BMID TXY TXYID YXJE YXPP YJQYRQ BZ'

export const projectNatures: Record<string, string> = {
  1: '办公室',
  2: '酒店',
  3: '商场',
  4: '餐厅',
  5: '医院',
  6: '综合楼',
  7: '住宅',
  8: '其他',
}

/** Those that `OQ00000708` grants and that fit the customer's states, each with what speaks against it just now. */
export function stateActions({ KH_DLZT, KH_SHZT, U_KH_GDZT }: Row, granted: unknown) {
  const [loggedIn, audited] = [KH_DLZT === 'Y', KH_SHZT === 'Y']
  return [
    { caption: '登录', position: 1, fits: !loggedIn, state: { DLZT: 'Y' }, done: '登录成功!' },
    { caption: '取消登录', position: 2, fits: loggedIn, state: { DLZT: 'N' }, done: '取消登录成功!', untilAudit: true },
    { caption: '驳回', position: 5, fits: true, state: { SHZT: 'B' }, untilAudit: true },
    { caption: '审核', position: 3, fits: !audited, state: { SHZT: 'Y' }, done: '审核成功!' },
    { caption: '取消审核', position: 4, fits: audited, state: { SHZT: 'N' }, done: '取消审核成功!' },
  ]
    .filter(({ position, fits }) => fits && switchAt(granted, position))
    .map(({ caption, state, done, untilAudit }) => ({
      caption,
      operation: 'DLZT' in state ? 'CC_KHBBQVR_DL' : 'CC_KHBBQVR_SH',
      state,
      done,
      refusal: untilAudit && audited ? `已审核，不允许${caption}!` : U_KH_GDZT === '失败' && `客户已死单，不允许${caption}！`,
    }))
}
