/** Every module of the server, in the order in which their tables build on each other. */
import type { Application } from '../app'
import { catalogue } from './catalogue'
import { composing } from './composing'
import { customers } from './customers'
import { materials } from './materials'
import { orders } from './orders'
import { organisation } from './organisation'
import { partners } from './partners'
import { picking } from './picking'
import { staff } from './staff'
import { system } from './system'
import { messages } from './messages'
import { attachments } from './attachments'
import { workflow } from './workflow'

export const modules: ((app: Application) => void)[] = [
  organisation,
  system,
  workflow,
  staff,
  catalogue,
  partners,
  materials,
  customers,
  messages,
  composing,
  orders,
  picking,
  attachments,
]
