/** The demo’s message types, and messages of each. */
import type { Application, Row } from '../../app'
import { timeAgo } from '../../dates'
import { documentsOf } from '../../declare'
import { anyModule, hasModule } from '../../rights'
import { rowsFrom, turn } from '../../rows'
import { yesNo } from '../../values'

/**
 * Builds the starting rows of MSGLX and PUSHED. The seed function stores the fixed types, then the
 * result of pushed, which gives each of the first eight users the bulletins and the texts that
 * samples writes from customer rows. A bulletin row serves twice: its title is the message text
 * and the whole row is the content.
 */
export const bulletins = rowsFrom(
  'GGID TITLE CREATER CONTENT',
  `
GG260001|假期值班安排|谢红|假期期间客服热线照常开通，各门店请在系统中登记值班人员，安装队保留一组应急人员。
GG260002|恒暖壁挂炉价格调整通知|王建国|自下月1日起，恒暖全系列壁挂炉建议售价上调3%，本月内已签订的订单仍按原价执行。
GG260003|安装现场安全须知|郑凯|进场前检查燃气阀门和用电线路，高处作业必须系好安全带，完工后拍照留存。
GG260004|新版报价单启用|李敏|新版报价单已经启用，请统一使用系统内的模板，旧版纸质报价单停止使用。`,
)

/** What messages say about a customer, by type: the text, and the ids that lead to a record. */
const samples: Record<string, (customer: Row, index: number) => [text: string, content?: Row]> = {
  1030: ({ KH_MC, KH_DZ, KH_KHID, KH_KJDWID }) => [
    `客户“${KH_MC}”的地址（${KH_DZ}）与新登记的客户重复，请核实是否撞单。`,
    { KHID: KH_KHID, KJDWID: KH_KJDWID },
  ],
  1040: ({ KH_MC }, index) => [`客户“${KH_MC}”的${turn(['恒暖', '森拓', '博尔特'], index)}品牌登录已经通过，有效期90天。`],
  // Index 2 gives 11,000.00 and the id SK260003. Types that return only a text leave the content
  // to the default of message, an empty object.
  1050: ({ KH_MC }, index) => [
    `客户“${KH_MC}”的${turn(['定金', '进场款', '尾款'], index)} ${5 + index * 3},000.00 元已到账。`,
    { ZBXH: `SK26${String(index + 1).padStart(4, '0')}` },
  ],
  1060: ({ KH_MC, KH_DZ }) => [`客户“${KH_MC}”的主设备已从闵行中心仓发出，明天送达${KH_DZ}。`],
  1070: ({ KH_MC, KH_MOBILE }, index) => [
    `客户“${KH_MC}”（${KH_MOBILE}）请求服务：${turn(['壁挂炉不点火', '地暖不热', '申请年度保养'], index)}。`,
  ],
  1080: ({ KH_DZ }, index) => [
    `${KH_DZ}的${turn(['地暖', '中央空调', '新风'], index)}安装已派给${turn(['安装一队', '安装二队'], index)}。`,
  ],
  1090: ({ KH_MC }, index) => [`客户“${KH_MC}”已经 ${7 + index} 天没有跟进，请尽快联系。`],
  1100: (_, index) => [`${turn(['燃气壁挂炉', '空调外机', '新风主机'], index)} ${12 + index * 4} 台已入库闵行中心仓。`],
  9998: (_, index) => [
    turn(['系统将于今晚22:00升级，预计需要30分钟。', '您的帐号在新的设备上登录。', '通讯录已更新，请核对您的手机号码。'], index),
  ],
  9999: ({ KH_MC }) => [`客户“${KH_MC}”今天生日，记得送上祝福。`],
}

/** Some messages of each type that concerns them for the people who log in to the demo; those of the last days are unread. */
function pushed(app: Application) {
  const customers = app.table('KH')
  const rows = app
    .table('USERS')
    .slice(0, 8)
    .flatMap((user) => {
      const { USRID } = user
      // The customers whose KH_TXYID is this user; a user without any borrows from all customers
      // below.
      const own = customers.filter(({ KH_TXYID }) => KH_TXYID === USRID)
      const message = (type: string, index: number, text: string, content: Row = {}) => {
        // The remainder staggers the types. 1020 leaves 0, so its four bulletins are 1, 3, 5 and 7
        // days old and the last two count as read; 1030 leaves 4, so its newest is already 5 days
        // old.
        const age = 1 + index * 2 + (Number(type) % 6)
        return {
          PUSHMSG_ID: type + app.next(`message-${type}`, 6),
          PUSHMSG_TIME: timeAgo(age, turn(['09:12', '10:35', '14:20', '16:48'], index + Number(type))),
          PUSHMSG_TEXT: text,
          PUSHMSG_TRANSCNT: JSON.stringify(content),
          LXID: type,
          USRID,
          READ: yesNo(age > 4),
        }
      }
      // The trainee hears nothing of the business, and a clash leads to the customer.
      const concerns = (type: string, customer: Row) =>
        type === '1030' ? documentsOf(app, 'KH').mayRead(customer, { user }) : type === '9998' || hasModule(app, user, anyModule)
      return [
        ...bulletins.map((bulletin, index) => message('1020', index, bulletin.TITLE, bulletin)),
        ...Object.entries(samples).flatMap(([type, write]) =>
          Array.from({ length: type === '1030' ? 12 : 3 }, (_, index) => {
            // Adding the type number makes different types start at different customers.
            const customer = turn(own.length ? own : customers, index + Number(type))
            // The check comes before message, so a skipped one uses up no number. Its empty array
            // vanishes in flat, and a missing second element from write becomes the empty content.
            return concerns(type, customer) ? message(type, index, ...write(customer, index)) : []
          }).flat(),
        ),
      ]
    })
  // Sorts newest first over all users together, comparing the times as text.
  return rows.sort((a, b) => b.PUSHMSG_TIME.localeCompare(a.PUSHMSG_TIME))
}

export function seed(app: Application) {
  app.seed(
    'MSGLX',
    rowsFrom(
      'MSGLX_LXID MSGLX_LXMC MSGLX_URL MSGLX_ICO',
      `
1010|审批消息|html/wf/wflist|msg-approval.svg
1020|公告消息|html/msg/msggg|msg-notice.svg
1030|撞单提醒|html/msg/msgzd|msg-clash.svg
1040|品牌登录|html/msg/msgpp|msg-brand.svg
1050|收款提醒|html/msg/msgxssk|msg-receipt.svg
1060|发货提醒|html/msg/msgxsfh|msg-shipping.svg
1070|服务请求|html/msg/msgfwqq|msg-service.svg
1080|工程派工|html/msg/msggcpg|msg-dispatch.svg
1090|预警消息|html/msg/msgalarm|msg-alarm.svg
1100|入库提醒|html/msg/msgrk|msg-stock.svg
9998|系统消息|html/msg/msgsys|msg-system.svg
9999|其他消息|html/msg/msgother|msg-other.svg`,
    ).map((row) => ({ ...row, MSGLX_TYBZ: 'N' })),
  )
  // The argument is evaluated here, so KH and USERS must already hold their rows.
  app.seed('PUSHED', pushed(app))
}
