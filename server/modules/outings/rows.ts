/** How far a call has come, and the outings of the last weeks. */
import type { Application } from '../../app'
import { day } from '../../dates'
import type { Documents } from '../../declare'
import { rowsFrom, turn } from '../../rows'
import { columns } from '../../values'

/**
 * Fields stand in the order of the column list that seed passes to rowsFrom, so a change of order
 * has to be made in both places.
 */
const states = `
01|初次拜访|N
02|持续跟进|N
03|方案沟通|N
04|达成意向|N
05|展会邀约|Y`

/**
 * An empty field keeps its place: the second row has no BFDXDW, and 业主 still lands in BFDXZW.
 */
const retail = `
1|1|2|周设计师|尚层装饰|主案设计师|XQ01|8号1102|天钥桥路188弄|1001,2001|手上有两套大平层在做方案，约下周带业主到展厅。
1|2|1|顾先生||业主|XQ02|15号601|平型关路1083弄|2001|刚交房，想装中央空调，预算六万左右。
1|2|3|吴经理|仁恒物业|物业经理|XQ04|会所一楼|浦明路99弄|1003|同意周末在小区摆台做壁挂炉保养活动。`
const channel = `
2|3103|钱老板|暖居舒适家|七莘路2299号|180平方米|12人|600万|Y|1,3|主做地暖，有意代理壁挂炉，要了经销价格表。
2|3104|孙总|浦东恒美机电|沪南路1888号|320平方米|25人|1500万|N|2,4|核对了上季度返利，下月备一批新风主机。`
const project = `
3|3101|郑工|申江置业有限公司|肇嘉浜路789号|机电经理|滨江壹号二期精装|N|2,4|招标文件月底发出，先提交多联机选型方案。
3|3105|何主任|长宁区实验幼儿园|茅台路625号|后勤主任|教学楼采暖改造|Y|3|寒假施工，工期只有二十天，需要先看现场。`

export function seed(app: Application, outings: Documents) {
  app.seed('WCBFDT', rowsFrom('WCBFDT_ID WCBFDT_MC WCBFDT_TYBZ', states))
  app.seed('WCBF')
  const calls = [
    ...rowsFrom('LX KHFL BFDXFL BFDX BFDXDW BFDXZW LPXQ MPH DZ XQCP BFNR', retail),
    ...rowsFrom('LX KHQY BFDX BFDXDW DZ GSMJ GSRS GSXSE XKKH JYFW BFNR', channel),
    ...rowsFrom('LX KHQY BFDX BFDXDW DZ BFDXZW XMMC XKKH XQCPDL BFNR', project),
  ]
  // Steps of three over seven calls pick rows 0, 3, 6, 2, 5, 1, 4 and then start again, so the 21
  // turns use each call three times. The phone depends on the index modulo 7 as well, which keeps
  // one number per customer. Dates run from day(-40) to day(0). The first call has the closed
  // stage 05; the others climb from 01 at index 1 to 04 at index 18.
  for (let index = 0; index < 21; index++) {
    const seller = app.user(turn(['BOSS', 'CAILI', 'SALES', 'LINF', 'MANAGER', 'SALES'], index))
    const call = {
      ...turn(calls, index * 3),
      LXFS: `139${17260380 + (index % calls.length) * 41213}`,
      BFRID: seller.USRID,
      BFR: seller.USRNAME,
      BMID: seller.BM,
      KJDWID: seller.KJDW,
      BFRQ: day((index - 20) * 2),
      BFDT: index ? `0${Math.floor(index / 6) + 1}` : '05',
    }
    outings.create(columns('WCBF_', Object.keys(call).join(' '), call), seller)
  }
}
