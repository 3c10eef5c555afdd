/** The demo’s prospects and maintenance customers, and what the register says about its brokers. */
import type { Application } from '../../app'
import { day, timeAgo } from '../../dates'
import type { Documents } from '../../declare'
import { rowsFrom, turn } from '../../rows'
import { documentNumber } from '../../values'
import { newCustomer } from '../customers'

/**
 * The fields are name, adviser, community, state, collector and note, as listed in seed; a line
 * ending in a bar has no note. The state is a letter known to informationStates.
 */
const prospects = `
邵文清|HUANGL|XQ04|K|物业 老周|
施雅琴|CAILI|XQ02|Z|蔡丽|和邻居一起装，想谈团购价。
龚海峰|SALES|XQ08|F|张伟|
严晓雯|FANGJ|XQ03|G|方杰|出租房，只考虑挂机。
倪建平|PANX|XQ06|Q|潘雪|
汤若琳|SALES|XQ01|Z|捷安装饰 小吴|装修公司还没定，先了解地暖层高。
殷志远|YANGC|XQ05|K|杨超|
毕晓蓉|CAILI|XQ02|T|蔡丽|只想装新风和净水。
常立新|SALES|XQ01|K|张伟|
乔思敏|FANGJ|XQ03|Z|物业 陈经理|
文国栋|YANGC|XQ08|F|杨超|二手房翻新，外机位较小。
易安琪|SALES|XQ05|K|张伟|
庞德明|CAILI|XQ04|Q|蔡丽|复式，预算充足，要看样板间。
柳静怡|SALES|XQ01|Z|张伟|交房活动上登记，周末方便联系。`

/**
 * A prospect gets none, the first, or both of these, in this order.
 */
const calls = ['电话回访，房子还没交付，约好交房后再联系。', '已约周末上门量房，客户想先看户型方案。']

const maintained = `
悦澜酒店|徐汇区漕溪北路336号|02164281100|多联机12台，每季度保养一次。
童心幼儿园|闵行区莘建路58号|13764520981|寒暑假清洗滤网。
华信会计师事务所|静安区南京西路1515号18楼|13818330276|
骆永康|长宁区虹桥路2222弄16号|13601874452|锅炉已过保，按次收费。
康宁口腔诊所|浦东新区东方路877号|13917056630|只能在周一停诊时上门。
尤佳慧|徐汇区宛平南路420弄3号902室|13585714409|`

/**
 * Regions, house types, areas and professions are read from their tables while the rows are built,
 * so those tables must be filled before this runs.
 */
export function seed(app: Application, pool: Documents) {
  app.seed('ZXXQXX')
  rowsFrom('name adviser community state collector note', prospects).forEach((row, index, all) => {
    const adviser = app.user(row.adviser)
    // With 14 prospects the age falls from 42 for the first to 3 for the last.
    const age = (all.length - index) * 3
    // The count goes 1, 2, 0 and repeats, so the list shows prospects with and without follow-ups.
    // The second call lies two days after the first. For the youngest prospect they fall on
    // day(-3) and day(-1), so no follow-up lies ahead of today, though XCGZRQ, ten days later,
    // may.
    const KHGZ = calls.slice(0, (index + 1) % 3).map((KHGZ_BZ, step) => {
      const GZRQ = day(step * 2 - age)
      return {
        KHGZ_XH: String(step + 1),
        KHGZ_GZZT: `0${step + 1}`,
        KHGZ_BZ,
        GZRQ,
        XCGZRQ: day(step * 2 - age + 10),
        KHGZ_WHSJ: `${GZRQ} 16:05:00`,
      }
    })
    // The region is looked up from the community so that the two agree. House number, unit and
    // room are built from the index: the first prospect has 30, 1 and 302, the last 43, 2 and
    // 1602. The phone's last eight digits stay eight digits long up to the last index.
    const values = {
      ZXXQXX_KJDWID: adviser.KJDW,
      ZXXQXX_BMID: adviser.BM,
      ZXXQXX_TXYID: adviser.USRID,
      ZXXQXX_XXLY: turn(['01', '03', '05'], index),
      ZXXQXX_XXSJR: row.collector,
      ZXXQXX_KHFL: 'JZ01',
      ZXXQXX_KHMC: row.name,
      ZXXQXX_XXZT: row.state,
      JHZXRQ: day(90 - age),
      ZXXQXX_KHZY: turn(app.table('U_KHZY'), index).U_KHZY_ZYBM,
      ZXXQXX_KHGS: turn(['', '申达贸易', '', '博远软件'], index),
      ZXXQXX_QY: app.name('U_XQWH', 'U_XQWH_ID', row.community, 'U_XQWH_KHDQ'),
      ZXXQXX_XQ: row.community,
      ZXXQXX_NO: String(30 + index),
      ZXXQXX_UNIT: String(1 + (index % 3)),
      ZXXQXX_ROOM: `${3 + index}02`,
      ZXXQXX_HX: turn(app.table('U_FWHX'), index).U_FWHX_ID,
      ZXXQXX_MJ: turn(app.table('U_FWMJ'), index).U_FWMJ_ID,
      ZXXQXX_TEL1: `137${61820415 + index * 70313}`,
      ZXXQXX_BZ: row.note,
    }
    // The follow-ups go in under the line name KHGZ that the prospects declare. They carry no
    // KHGZ_KHID, since the values hold no code for the prospect yet.
    pool.create(values, adviser, { lines: { KHGZ } })
  })

  // These customers go straight into KH instead of through their declared documents, so the
  // columns that a save would set are written out here. The ages fall from 200 to 50 in steps of
  // 30.
  const clerk = app.user('HEMIN')
  app.addRows(
    'KH',
    rowsFrom('KH_MC KH_DZ KH_MOBILE KH_BZ', maintained).map((row, index) => ({
      ...row,
      ...newCustomer('W', clerk),
      KH_KHID: documentNumber(app, 'WB'),
      KH_KJDWID: clerk.KJDW,
      U_KH_BMID: clerk.BM,
      KH_TXYID: clerk.USRID,
      U_KH_GDZT: '有效',
      U_KH_CJSJ: timeAgo(200 - index * 30, '10:00'),
    })),
  )

  // The type 04 is marked Y, and the brokers below are given just 01 to 03.
  app.seed('U_JJRLX', rowsFrom('U_JJRLX_BH U_JJRLX_MC U_JJRLX_TYBZ', '01|设计师|N\n02|工长|N\n03|物业顾问|N\n04|房产中介|Y'))
  // Adds columns to the broker rows already in the table and creates none, so the register must be
  // filled first. Type and firm both turn in threes and therefore stay paired; the two banks
  // alternate.
  app.table('U_SJSWH').forEach((broker, index) =>
    Object.assign(broker, {
      U_SJSWH_LX: turn(['01', '02', '03'], index),
      U_SJSWH_DW: turn(['悦居空间设计', '捷安装饰', '翠湖物业'], index),
      U_SJSWH_KHYH: turn(['招商银行徐家汇支行', '工商银行静安支行'], index),
      U_SJSWH_YHKH: `62148302${10457712 + index * 90817}`,
    }),
  )
}
