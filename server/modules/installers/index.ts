/** The installers' own lists and views of task orders: the line form, the head form, and two client editions. */
import type { Application } from '../../app'
import { addMenu, clientEditions } from '../../menu'
import { defineCartridgeEdition, partsOrders } from './cartridgeEdition'
import { defineContractEdition } from './contractEdition'
import { defineHeadForm } from './headForm'
import { defineLineForm } from './lineForm'
import { seed } from './rows'

export const needs = ['taskOrders', 'intentions', 'wholesale']

export default function installers(app: Application) {
  // One collection of parts orders serves both the cartridge edition and the seeding, which stores
  // the fittings of a replacement task through it with `setParts`.
  const orders = partsOrders(app)
  defineLineForm(app)
  defineHeadForm(app)
  defineContractEdition(app)
  defineCartridgeEdition(app, orders)
  // Seeding has to find the kinds of task order already registered: its `add` picks a form from
  // `kindsOf(app)` by approval process and fails if none matches.
  seed(app, orders)

  const crews = { roles: ['AZG', 'AZDZ', 'ZJL'], flag: 'Y' }
  // The edition entries share the roles and flag of the standard ones and add a folder.
  const edition = { ...crews, folder: clientEditions }
  addMenu(
    app,
    '工程服务',
    { name: '我的施工', url: 'html/DC/DC_MYWORKNEW/myworklist', icon: 'installation.svg', rank: 5, ...crews },
    { name: '我的任务', url: 'html/DC/DC_MYWORK/mygcdlist', icon: 'task.svg', rank: 5, ...crews },
    { name: '我的合同任务', url: 'html/CC/CC_MYWORK/mygcdlist', icon: 'contract.svg', ...edition },
    { name: '我的净水任务', url: 'html/CC/CC_MYWORK2/mygcdlist', icon: 'service.svg', ...edition },
  )
}
