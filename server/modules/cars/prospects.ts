/** Prospects: people who may buy a car. They change only until they are archived as won or lost. */
import { refuse, type Application } from '../../app'
import { day } from '../../dates'
import { contains, declare, equals, from, until } from '../../declare'
import { departmentName } from '../../names'
import { columns, mustBeFilled } from '../../values'
import { seedProspects } from './rows/showroom'
import { storeName } from './world'

/**
 * `KHDJ` must hold its grades before this runs, because the loop below goes over them once, during
 * set-up.
 */
export function prospects(app: Application) {
  // The car edition knows the customers' grades by another column.
  for (const grade of app.table('KHDJ')) grade.KHDJ_DJID = grade.KHDJ_ID
  app.open('KHDJ', 'KHDJ_DJID KHDJ_TYBZ')

  const register = declare(
    app,
    'CAR_KHYX',
    {
      title: '潜客',
      table: 'CAR_KHYX',
      key: 'KHYX_YXID',
      id: 'YXID',
      prefix: 'QY',
      menu: 'html/car/qcso/khyx/',
      company: 'KHYX_KJDWID',
      filters: {
        ZT: equals('KHYX_ZT'),
        KHXX: contains('KHYX_KHMC', 'KHYX_PHONE', 'KHYX_GSMC'),
        XSGW: contains('KHYX_XSGW'),
        KSSJ: from('KHYX_DJRQ'),
        JSSJ: until('KHYX_DJRQ'),
      },
      show: (row) => ({ ...row, KJDW_JC: storeName(app, row.KHYX_KJDWID) }),
      lines: { YXGZ: { table: 'CAR_KHYXGZ', parent: 'KHYXGZ_YXID', as: JSON.stringify } },
      // A new prospect starts as 意向, and `CAR_KHYXGD` moves it to 成交 or 失败, which this condition
      // no longer accepts.
      guard: ({ KHYX_ZT }) => KHYX_ZT === '意向' || refuse('不在意向状态，不允许操作'),
      // `stored` is missing for a new prospect. Only then are the status, the registration date
      // and the department set; an edit leaves them alone. The store also stays as first recorded,
      // while the consultant becomes whoever saves last.
      save(head, _, { user }, stored) {
        mustBeFilled(head, { KHMC: '客户名称', PHONE: '手机号码', KHDJ: '客户等级', KHLX: '客户类型' })
        return {
          ...(!stored && { KHYX_ZT: '意向', KHYX_DJRQ: day(), KHYX_GZRQ: '', BM_MC: departmentName(app, user.BM) }),
          ...columns('KHYX_', 'KHMC KHLX PHONE KHDJ CITY DZ=KHDZ EMAIL FAX GSXZ GSMC GSDH SFYC SFZH CLXX CLND CPH BZ', head),
          KHYX_KJDWID: stored?.KHYX_KJDWID ?? user.KJDW,
          KHYX_XSGW: user.USRNAME,
        }
      },
    },
    'RUN VIEW',
  )
  // Comes after `declare`, since the demo prospects are created through `register` itself.
  seedProspects(app, register)

  app.define({
    // The members arrive flat and are wrapped as `BDO` for `save`. Adding and editing share that
    // one path and its required fields, and differ by `TYPE`.
    CAR_ADDKHYX: (members, caller) => register.save({ BDO: members }, caller),
    CAR_EDITKHYX: (members, caller) => register.save({ TYPE: 'EDIT', BDO: members }, caller),
    // Only reads, so it goes through `find`, where the commands that change a prospect go through
    // `editable`.
    CAR_GETKHYXGZ: (members, caller) => ({ YCGZ: register.linesOf(register.find(members, caller)) }),
    CAR_ADDKHYXGZ(members, caller) {
      const prospect = register.editable(members, caller)
      mustBeFilled(members, { KSSJ: '开始时间', JSSJ: '结束时间', GTNR: '沟通内容' })
      // `setLines` gets the whole list, so the earlier follow-ups are passed along with the new
      // one. The new one goes first, which keeps the latest at the top.
      register.setLines(prospect, { YXGZ: [columns('KHYXGZ_', 'KSSJ JSSJ GTFS GTNR', members), ...register.linesOf(prospect)] })
      // The day on which the follow-up was entered, whatever its `KSSJ` and `JSSJ` say.
      prospect.KHYX_GZRQ = day()
    },
    CAR_ADDKHYXCX(members, caller) {
      const prospect = register.editable(members, caller)
      mustBeFilled(members, { YXCX: '意向车型' })
      Object.assign(prospect, columns('KHYX_', 'YXCX CLYS NSYS XZJ FJJ JPCX JPCS', members))
    },
    CAR_KHYXGD(members, caller) {
      const prospect = register.editable(members, caller)
      // Without this check any text could become the status, 意向 included.
      if (!['成交', '失败'].includes(members.ZT)) refuse('归档结果无效！')
      if (members.ZT === '失败') mustBeFilled(members, { BZ: '失败原因' })
      // The reason arrives as `BZ` but is kept in `KHYX_SBYY`, so the remark that `save` wrote to
      // `KHYX_BZ` is not overwritten.
      Object.assign(prospect, columns('KHYX_', 'ZT SBYY=BZ', members))
    },
  })
}
