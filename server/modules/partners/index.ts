/** Whom the company pays or is paid by, and how: suppliers, other parties, referrers, accounts, kinds of payments and invoices. */
import type { Application } from '../../app'
import { contains, equals, list } from '../../declare'
import { rowsFrom } from '../../rows'
import { companyName, departmentName, permitted } from '../organisation'

const suppliers = `
G001|恒暖热能|恒暖热能设备有限公司|工商银行上海分行|1001 2003 0045 0001|N
G002|森拓空调|森拓空调销售有限公司|招商银行上海分行|1219 0755 0082 0002|N
G003|博尔特暖通|博尔特暖通科技有限公司|建设银行上海分行|3100 1502 0030 0003|N
G004|清泉管业|清泉管业股份有限公司|农业银行苏州分行|1055 0101 0040 0004|N
G005|海川阀门|海川阀门制造有限公司|工商银行温州分行|1203 2150 0090 0005|N
G006|北辰铜业|北辰铜业有限公司|中国银行宁波分行|3805 7100 0060 0006|N
G007|蓝净水处理|蓝净水处理设备有限公司|交通银行上海分行|3100 6610 0010 0007|N
G008|天木电器|天木电器有限公司|建设银行无锡分行|3200 1610 0020 0008|Y
G009|申达保温|上海申达保温材料有限公司|农业银行上海分行|0335 8800 0040 0009|N
G010|宏业五金|宏业五金批发部|工商银行上海分行|1001 7415 0090 0010|N
G011|远通物流|上海远通物流有限公司|浦发银行上海分行|9707 0154 0080 0011|N
G012|捷安装饰|捷安装饰材料有限公司|中信银行上海分行|8110 2010 0130 0012|N
G013|瑞丰电缆|瑞丰电缆有限公司|建设银行扬州分行|3200 1745 0360 0013|N
G014|佳信仪表|佳信自动化仪表有限公司|招商银行杭州分行|5719 0312 0010 0014|N
G015|德源新风|德源新风系统有限公司|工商银行苏州分行|1102 0206 0090 0015|N
G016|永固支架|永固抗震支架有限公司|农业银行常州分行|1060 2101 0400 0016|N
G017|新景散热器|新景散热器有限公司|中国银行天津分行|2706 6000 0180 0017|N
G018|力拓工具|力拓电动工具有限公司|交通银行杭州分行|3310 6614 0180 0018|N
G019|安康劳保|安康劳保用品有限公司|工商银行上海分行|1001 0885 0920 0019|N
G020|汇通印务|汇通印务有限公司|建设银行上海分行|3105 0161 0360 0020|N
G021|博远软件|博远软件服务有限公司|招商银行上海分行|1219 3370 0610 0021|N
G022|丰泽水泵|丰泽水泵有限公司|农业银行台州分行|1992 5101 0400 0022|N`

export const needs = ['catalogue']

export default function partners(app: Application) {
  app.table('GYS', rowsFrom('GYS_GYSID GYS_JC GYS_MC GYS_YH GYS_YHZH GYS_TYBZ', suppliers))
  app.open('GYS', 'GYS_GYSID GYS_JC GYS_MC GYS_TYBZ')
  app.table(
    'QTWL',
    rowsFrom(
      'QTWL_ID QTWL_MC QTWL_KJDWID QTWL_TYBZ',
      `
W001|徐汇门店房东 马先生|01|N
W002|静安门店物业管理处|01|N
W003|闵行仓库出租方|01|N
W004|市电力公司|01|N
W005|自来水公司|01|N
W006|员工宿舍出租方|02|N
W007|张江门店物业管理处|02|N
W008|园区会展中心|03|N
W009|外协安装队 施建平|05|N
W010|旧厂区出租方|01|Y`,
    ),
  )
  app.table(
    'U_SJSWH',
    rowsFrom(
      'U_SJSWH_HYH U_SJSWH_SJSMC U_SJSWH_TEL U_SJSWH_KJDWID U_SJSWH_BM U_SJSWH_JJRBM U_SJSWH_XSYID U_SJSWH_TYBZ',
      `
HY0001|沈嘉文|13912340001|01|100101|100101|SALES,YANGC|N
HY0002|陶然|13912340002|01|100101|100102|SALES|N
HY0003|顾晨曦|13912340003|01|100102|100102|CAILI|N
HY0004|陆一鸣||01|100103|100103|FANGJ|N
HY0005|贺敏之|13912340005|01|1001|100101|MANAGER,SALES|N
HY0006|闻静|13912340006|02|2001|2001|HUANGL|N
HY0007|简亦凡|13912340007|02|2002|2002|TANGL|N
HY0008|毕云涛|13912340008|03|3001|3001|PANX|N
HY0009|季晓岚|13912340009|04|4001|4001|SHENY|N
HY0010|封立群|13912340010|01|100101|100101|SALES|Y`,
    ),
  )
  app.open('U_SJSWH', 'U_SJSWH_HYH U_SJSWH_SJSMC U_SJSWH_KJDWID U_SJSWH_XSYID U_SJSWH_TYBZ')

  /** A code table behind a picker that asks for `ID`, `MC`, a company and a class; a row without a company serves all. */
  const kinds = (operation: string, table: string, columns: string, text: string) => {
    const [id, name] = columns.split(' ')
    app.table(table, rowsFrom(columns, text))
    app.define({
      [operation]: list({
        rows: () => app.table(table),
        filters: { ID: contains(id), MC: contains(name), KJDWID: permitted(app, 'KJDWID'), LB: equals('LB') },
      }),
    })
  }
  kinds(
    'DLG_SELXSSKLX_RUN',
    'XSSKLX',
    'XSSKLX_SKLXID XSSKLX_SKLXMC XSSKLX_LB KJDWID',
    `
01|现金||
02|银行转账|银行|
03|刷卡|银行|
04|微信支付||
05|支付宝||
06|支票|银行|
07|定金转货款||
08|商场代收||01
09|团购平台代收||02
10|园区补贴抵扣||03`,
  )
  kinds(
    'DLG_SELCGFKLX_RUN',
    'CGFKLX',
    'CGFKLX_FKLXID CGFKLX_FKLXMC KJDWID',
    `
01|银行转账|
02|现金|
03|承兑汇票|
04|支票|
05|返利抵扣|01`,
  )
  kinds(
    'DLG_SELSFLX_RUN',
    'SFLX',
    'SFLX_SFLX SFLX_MC LB',
    `
F01|房租|QTFK
F02|水电费|QTFK
F03|运输费|QTFK
F04|安装劳务费|QTFK
F05|推单佣金|QTFK
F06|员工借款|QTFK
F07|押金|QTFK
S01|押金退回|QTSK
S02|废旧物资收入|QTSK`,
  )
  kinds(
    'DLG_SELXM_RUN',
    'XM',
    'XM_XMID XM_MC KJDWID LB',
    `
7001|工商银行 基本户 0418|01|7
7002|招商银行 一般户 2276|01|7
7003|建设银行 浦东分公司户 5531|02|7
7004|农业银行 园区支行户 8092|03|7
7005|中国银行 杭州分行户 6674|04|7
7006|交通银行 工程公司户 3305|05|7`,
  )
  app.table(
    'FPFL',
    rowsFrom(
      'FPFL_FLID FPFL_MC',
      `
01|增值税专用发票
02|增值税普通发票
03|电子普通发票
04|定额发票
05|铁路客票
06|航空行程单
07|出租车票
08|过路过桥票`,
    ),
  )

  app.define({
    DLG_FPLB_VIEW: () => app.table('FPFL'),
    SYS_GETGYSLIST: list({
      rows: () => app.table('GYS'),
      filters: { GYSXX: contains('GYS_GYSID', 'GYS_JC', 'GYS_MC'), GYSTYZT: equals('GYS_TYBZ') },
    }),
    SYS_GETQTWLLIST: list({
      rows: () => app.table('QTWL'),
      filters: { KJDWID: equals('QTWL_KJDWID'), QTWLXX: contains('QTWL_ID', 'QTWL_MC'), QTWLTYZT: equals('QTWL_TYBZ') },
      show: (row) => ({ ...row, KJDW_JC: companyName(app, row.QTWL_KJDWID) }),
    }),
    NT_GETCXTDR: list({
      rows: ({ WHERE }, { user }) => app.where('U_SJSWH', WHERE, user),
      filters: { KJDWID: permitted(app, 'U_SJSWH_KJDWID'), JJRXX: contains('U_SJSWH_HYH', 'U_SJSWH_SJSMC', 'U_SJSWH_TEL') },
      show: (row) => ({ ...row, BMMC: departmentName(app, row.U_SJSWH_BM), JJRBMMC: departmentName(app, row.U_SJSWH_JJRBM) }),
    }),
  })
}
