/** Every module of the server, in the order in which their tables build on each other. */
import type { Application } from '../app'
import { catalogue } from './catalogue'
import { customers } from './customers'
import { materials } from './materials'
import { organisation } from './organisation'
import { system } from './system'
import { messages } from './messages'

export const modules: ((app: Application) => void)[] = [organisation, system, messages, catalogue, materials, customers]
