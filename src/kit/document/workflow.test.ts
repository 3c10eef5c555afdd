import { expect, test } from 'vitest'
import type { Workflow } from './options'
import { standing } from './workflow'

const orders: Workflow = { id: 'ORDERS', columns: ['SO_WFID', 'SO_WFINST'] }
const record = { SO_WFID: 'ORDERS', SO_WFINST: '7' }
const task = { WFID: 'ORDERS', WFINST: '7' }
const inWorkflow = { WFID: 'ORDERS', WFINST: '7' }
const nowhere = { WFID: '', WFINST: '0' }

test.each<
  [when: string, workflow: Partial<Workflow>, record: object, opener: object, members: object, governed: boolean, switchedOn?: boolean]
>([
  ['opened by key, before the record has come', {}, {}, { key: 'S1' }, nowhere, true],
  ['opened by key', {}, record, { key: 'S1' }, inWorkflow, true],
  ['opened from a task', {}, {}, task, inWorkflow, true],
  ['opened from a task of a former instance', {}, record, { ...task, WFINST: '6' }, inWorkflow, true],
  ['opened by neither', {}, {}, {}, nowhere, true],
  ['where nothing has its own name', { noInstance: 0 }, {}, {}, { WFID: '', WFINST: 0 }, true],
  ['outside any workflow', { optional: true }, { SO_WFINST: '0.0000' }, { key: 'S1' }, nowhere, false],
  ['in a workflow that others are not in', { optional: true }, record, { key: 'S1' }, inWorkflow, true],
  ['asked for by its key alone', { lastResort: true }, record, { key: 'S1', ...task }, {}, true],
  ['asked for by its instance, without a key', { lastResort: true }, {}, task, inWorkflow, true],
  ['asked for by nothing', { lastResort: true, optional: true }, {}, {}, {}, false],
  ['with the workflow switched off', { optional: true }, record, { key: 'S1' }, nowhere, false, false],
  ['switched off, yet opened from a task', { optional: true }, {}, task, inWorkflow, true, false],
])('a document %s', (_, workflow, row, opener, members, governed, switchedOn) => {
  const stands = standing({ ...orders, ...workflow }, row, opener, switchedOn)
  expect([stands.members, stands.governed]).toEqual([members, governed])
})
