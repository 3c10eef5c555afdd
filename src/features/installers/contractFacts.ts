/** The details of a task in the contract edition; services and installations each have rows of their own. */
import { timeSlots } from '@/logic/DC/taskOrder'
import { coded, flag } from '@/logic/formats'
import type { Row } from '@/logic/values'
import type { Fact } from '@/kit'
import { sourceFact } from '../taskOrders/rowFacts'

/**
 * Captions for U_GCRWD_SFGB, which tells here whether a service is charged. The cartridge edition
 * writes the same column with `flag`, under another caption.
 */
const charges: Record<string, string> = { Y: '收费', N: '免费' }

/**
 * The result is one flat list. Each helper gives either its facts or an empty array, and spreading
 * an empty array adds nothing, so the shared rows keep their order around the gaps.
 */
export function contractFacts({ U_GCRWD_TYPE }: Row): Fact[] {
  // Only 'W' counts as a service. Any other type, a missing one included, gets the installation
  // rows: 'W' brings 故障现象 and no 绘图员, 'X' the reverse.
  const ofService = (...facts: Fact[]) => (U_GCRWD_TYPE === 'W' ? facts : [])
  const ofInstallation = (...facts: Fact[]) => (U_GCRWD_TYPE === 'W' ? [] : facts)
  return [
    ['客户编码', 'U_GCRWD_KHID'],
    ...ofInstallation(sourceFact, ['业务单据', 'U_GCRWD_BJLLID']),
    ['销售顾问', 'U_GCRWD_XSGW'],
    ...ofService(['故障现象', 'U_GCRWD_FWNR', 'wide']),
    ['客服', 'KFRYMC'],
    ['调度', 'DDRYMC'],
    ['主机+系统安装项目', 'U_GCRWD_ZJAZFS'],
    ...ofInstallation(['绘图员', 'SJSMC'], ['交款比例(%)', 'U_GCRWD_HKBL'], ['项目经理', 'VFHT_XMJLMC'], ['项目经理电话', 'VFHT_XMJLDH']),
    ...ofService(
      ['服务类型', coded('U_GCRWD_SFGB', charges)],
      ['二期施工队长', 'U_GCRWD_EQSGDZMC'],
      ['二期施工时间', 'U_GCRWD_EQSGSJ'],
      ['调试人员', 'U_GCRWD_TSRYMC'],
      ['调试时间', 'U_GCRWD_TSSJ'],
    ),
    ['上次施工人员', 'U_GCRWD_ZHFWR'],
    ['上次施工人员电话', 'U_GCRWD_FWRYDH'],
    ...ofService(
      ['派工次数', 'U_GCRWD_PGCS'],
      ['协同人', 'U_GCRWD_XTR'],
      ['计划上门日期', 'JHSMRQ'],
      ['计划上门时间', coded('U_GCRWD_JHSMSJ', timeSlots)],
    ),
    ...ofInstallation(
      ['装修设计师', 'ZXSJSMC'],
      ['装修设计师电话', 'U_GCRWD_ZXSJSDH'],
      ['预计下次进场时间', 'U_GCRWD_YJXCJCSJ'],
      ['是否变更', flag('U_GCRWD_SFBG')],
      ['质检文员', 'ZJWYMC'],
      ['仓储文员', 'CCWYMC'],
    ),
    ['交单日期', 'WGRQ'],
    ['交单说明', 'U_GCRWD_WGBZ'],
    ['交单人', 'U_GCRWD_WGWHR'],
    ['安装方式', 'AZFS_MC'],
  ]
}
