/** The demo’s companies, departments, users and roles. */
import type { Application } from '../../app'
import { rowsFrom } from '../../rows'
import { yesNo } from '../../values'

/**
 * Fields belong to the columns by position, so an empty one keeps its bar, as at the end of 04 and
 * 05. `KJDW_AZGSID` holds the id of another company in this table. Users and departments refer to
 * these ids, and `companiesOf` names '01' and '02' outright.
 */
const companies = () =>
  rowsFrom(
    'KJDW_KJDWID KJDW_JC KJDW_QC KJDW_FXS KJDW_AZGSID',
    `
01|上海暖通|上海暖通设备有限公司|N|05
02|浦东分公司|上海暖通设备有限公司浦东分公司|N|05
03|苏州分公司|苏州暖通设备有限公司|N|05
04|杭州经销商|杭州恒温暖通有限公司|Y|
05|安装工程公司|上海暖通安装工程有限公司|N|`,
  )

/**
 * `BM_SJBM` is the parent's id, and '0' ends the climb because no department has it. `BM_MJBZ` is
 * 'Y' exactly where no row names the department as parent, so a new child means changing its
 * parent to 'N'. `withBranches` follows these ids upwards: a search that finds 100101 also brings
 * 1001 and 10, even if those don't fit the filter.
 */
const departments = () =>
  rowsFrom(
    'BM_BMID BM_SJBM BM_MJBZ BM_MC BM_KJDWID BM_TYBZ BM_LSBZ BM_FXBZ BM_GZBM',
    `
10|0|N|上海暖通|01|N|N|N|N
1001|10|N|零售中心|01|N|Y|N|N
100101|1001|Y|徐汇门店|01|N|Y|N|N
100102|1001|Y|静安门店|01|N|Y|N|N
100103|1001|Y|闵行门店|01|N|Y|N|N
1002|10|Y|工程销售部|01|N|N|N|Y
1003|10|Y|财务部|01|N|N|N|N
1004|10|Y|仓储部|01|N|N|N|N
1005|10|Y|客户服务部|01|N|N|N|N
1006|10|Y|分销部|01|N|N|Y|N
20|0|N|浦东分公司|02|N|N|N|N
2001|20|Y|陆家嘴门店|02|N|Y|N|N
2002|20|Y|张江门店|02|N|Y|N|N
2003|20|Y|世博门店(已停用)|02|Y|Y|N|N
30|0|N|苏州分公司|03|N|N|N|N
3001|30|Y|园区门店|03|N|Y|N|N
3002|30|Y|工程部|03|N|N|N|Y
40|0|N|杭州经销商|04|N|N|N|N
4001|40|Y|分销一部|04|N|Y|Y|N
50|0|N|安装工程公司|05|N|N|N|N
5001|50|Y|安装一队|05|N|N|N|Y
5002|50|Y|安装二队|05|N|N|N|Y`,
  )

/** All but 牛犇, who has left, can log in; the README says which to take for what. */
const users = () =>
  rowsFrom(
    'USRID USRNAME USRZJM BM KJDW ROLEID ROLENAME USRMOBIL USRMAIL WFSWLX SYSTYPE',
    `
SALES|张伟|ZW|100101|01|XSGW|销售顾问|13801234567|zhangwei@example.com|W,H,A|
MANAGER|李敏|LM|1001|01|XSJL|销售经理|13901234568|limin@example.com|W,H,A|
BOSS|王建国|WJG|10|01|ZJL|总经理|13601234569|wangjg@example.com|W,H,A|
INSTALL|陈刚|CG|5001|05|AZG|安装工|13701234570|chengang@example.com|W,H|
STORE|刘洋|LY|1004|01|CKGLY|仓库管理员|13501234571|liuyang@example.com|W,H|
FINANCE|赵静|ZJ|1003|01|CW|财务|13401234572|zhaojing@example.com|W,H,A|
CAR|孙浩|SH|2001|02|QCXS|汽车销售|13301234573|sunhao@example.com|W,H,A|CARSYS
GUEST|周晓|ZX|3001|03|SXS|实习生||zhouxiao@example.com|W|
CAILI|蔡丽|CL|100102|01|XSGW|销售顾问|13801230011|caili@example.com|W,H|
DINGQ|丁强|DQ|5001|05|AZG|安装工|13801230012||W,H|
DUY|杜颖|DY|1001|01|SJS|设计师|13801230030|duying@example.com|W,H|
FANGJ|方杰|FJ|100103|01|XSGW|销售顾问|13801230013|fangjie@example.com|W,H|
GAOX|高翔|GX|5002|05|AZDZ|安装队长|13801230014||W,H|
HEMIN|何敏|HM|1005|01|KF|客服专员|13801230015|hemin@example.com|W,H|
HUANGL|黄磊|HL|2001|02|XSGW|销售顾问|13801230016|huanglei@example.com|W,H|
JIANGT|蒋涛|JT|5002|05|AZG|安装工|13801230017||W,H|
KONGY|孔燕|KY|1003|01|CW|财务|13801230018|kongyan@example.com|W,H|
LINF|林峰|LF|1002|01|GCXS|工程销售|13801230019|linfeng@example.com|W,H|
LUOY|罗颖|LY|2001|02|QCNQ|汽车销售内勤|13801230032|luoying@example.com|W,H,A|CARSYS
MAJ|马军|MJ|5001|05|AZG|安装工|13801230020||W,H|
NIUB|牛犇|NB|2002|02|XSGW|销售顾问|13801230021||W,H|
PANX|潘雪|PX|3001|03|XSGW|销售顾问|13801230022|panxue@example.com|W,H|
QIANW|钱文|QW|3002|03|GCXS|工程销售|13801230023|qianwen@example.com|W,H|
QIUL|邱琳|QL|2001|02|SJS|设计师|13801230031|qiulin@example.com|W,H|
SHENY|沈阳|SY|4001|04|FXS|分销商|13801230024||W,H|
TANGL|唐莉|TL|2002|02|XSJL|门店经理|13801230025|tangli@example.com|W,H,A|
WUB|吴斌|WB|1004|01|CKGLY|仓库管理员|13801230026||W,H|
XIEH|谢红|XH|1005|01|KF|客服主管|13801230027|xiehong@example.com|W,H|
YANGC|杨超|YC|100101|01|XSGW|销售顾问|13801230028|yangchao@example.com|W,H|
ZHENGK|郑凯|ZK|5001|05|AZDZ|安装队长|13801230029||W,H|`,
  )

/**
 * Users must be stored before roles, because the roles are gathered from the stored users rather
 * than listed separately.
 */
export function seed(app: Application) {
  app.seed('KJDW', companies())
  app.seed('BM', departments())
  app.seed(
    'USERS',
    users().map((user) => {
      // Both flags come from this one value, so the lists that filter by `USRTYBZ` and readers of
      // `USRHOLDED` agree about who is disabled.
      const disabled = yesNo(user.USRID === 'NIUB')
      return { ...user, USRTYBZ: disabled, USRHOLDED: disabled }
    }),
  )
  /** Designers are the class that documents ask for by "050". */
  const roles = new Map(app.table('USERS').map(({ ROLEID, ROLENAME }) => [ROLEID, ROLENAME]))
  // The map keeps one entry per role id, and the last user's title wins: XSJL is first 销售经理 and
  // ends up as 门店经理. A role that no user has doesn't exist here. The class is what the `ROCLASS`
  // filter of the user list compares, and it is empty for all roles but SJS.
  app.seed(
    'ROLE',
    [...roles].map(([ROID, RONAME]) => ({ ROID, RONAME, ROCLASS: ROID === 'SJS' ? '050' : '' })),
  )
}
