/** The demo’s requests to seal a paper, at various steps. */
import type { Application } from '../../app'
import { startProcess } from '../../workflow'

/**
 * Each row starts an instance of `XZ_YYSQ` in the name of its user, so both the process and the
 * users must exist before. The rows run from 12 days ago to today, oldest first.
 */
export function seed(app: Application) {
  const requests: [user: string, title: string, summary: string, daysAgo: number, submitted: number][] = [
    ['SALES', '翠湖天地地暖工程合同', '合同章，一式三份，客户周五来店签字', 12, 9],
    ['CAILI', '静安府样板间合作协议', '公章，一式两份', 9, 4],
    ['HEMIN', '售后服务授权书', '公章，寄往厂家服务部', 6, 3],
    ['FANGJ', '万科城花新园团购协议', '合同章，附优惠价格表', 5, 2],
    ['LINF', '虹桥晶典苑投标文件', '公章及法人章，周三上午截标', 4, 1],
    ['YANGC', '门店橱窗租赁续签合同', '合同章，租期一年', 2, 1],
    ['SALES', '仁恒滨江园中央空调补充协议', '合同章，增加两台室内机', 1, 1],
    ['SALES', '湖畔天城安装委托书', '', 0, 0],
  ]
  // The last request has an empty summary.
  for (const [user, title, summary, daysAgo, submitted] of requests)
    startProcess(app, 'XZ_YYSQ', app.user(user), { title: `用印申请：${title}`, summary, daysAgo, submitted })
}
