/** Fit-out projects: their customers, registration, contracts, money, work logs, progress and assessments. */
import type { Application } from '../../app'
import { addMenu } from '../../menu'
import { defineContracts } from './contracts'
import { defineCustomers } from './customers'
import { defineLogs } from './logs'
import { defineMoney } from './money'
import { defineProjects } from './projects'
import { defineReviews } from './reviews'
import { seedCodes, seedCustomers, seedProjects } from './rows'
import { seedLogs, seedMoney, seedReviews, seedTasks } from './workRows'

export const needs = ['orders', 'attachments', 'taskOrders']

export default function fitOut(app: Application) {
  const roles = ['GCXS', 'XSJL', 'ZJL']
  const folder = '工装业务'
  addMenu(app, '客户管理', { name: '工装客户', url: 'html/SO/SO_GZKH/gzkhlist', icon: 'project.svg', roles, rank: 55 })
  addMenu(
    app,
    '销售管理',
    { name: '工装项目', url: 'html/SO/SO_GZXM/gzxmlist', icon: 'project.svg', roles, folder },
    { name: '工装订单', url: 'html/SO/SO_GZSO/gzsolist', icon: 'contract.svg', roles, folder },
    { name: '项目预算登记', url: 'html/SO/SO_XMYSDJ/xmysdjlist', icon: 'wallet.svg', roles, folder },
    { name: '项目工作日志', url: 'html/SO/SO_GZRZ/gzrzlist', icon: 'work-log.svg', roles, folder },
    { name: '完成进度确认', url: 'html/CC/CC_XMJDB/xmjdblist', icon: 'schedule.svg', roles, folder },
    { name: '项目考核', url: 'html/CC/CC_XMKH/xmkhlist', icon: 'target.svg', roles, folder },
  )
  app.setParameters({
    // Contracts pass through approval, so their list offers the scopes of tasks.
    OQ00000018: 'Y',
    // The dates of a work log may be changed, and logs are kept on approved projects only.
    OQ00000511: 'Y',
    OQ00000512: 'Y',
  })

  seedCodes(app)
  defineCustomers(app)
  seedCustomers(app)
  const projects = defineProjects(app)
  const running = seedProjects(app, projects, defineContracts(app, projects))
  seedMoney(app, defineMoney(app), running)
  seedTasks(app, running)
  seedLogs(app, defineLogs(app, projects), running)
  seedReviews(app, defineReviews(app, projects), running)
}
