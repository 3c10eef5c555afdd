/** Requests to tow a vehicle to another bay, and who is to do it. */
import { refuse, type Application } from '../../app'
import { anyOf, contains, declare, from, oneOf, until } from '../../declare'
import { idsOf } from '../../rows'
import { text } from '../../values'
import { seedTowing } from './rows/showroom'
import { defineApproval, storeName } from './world'

export function towing(app: Application) {
  defineApproval(app, 'TCSQ', '拖车申请审批', 'qcso/tc/tcglview')
  const requests = declare(
    app,
    'CAR_TCGL',
    {
      title: '拖车申请',
      table: 'CAR_TCGL',
      key: 'TCGL_TCID',
      id: 'TCID',
      prefix: 'TC',
      menu: 'html/car/qcso/tc/',
      approval: { process: 'TCSQ', columns: ['TCGL_WFID', 'TCGL_WFINST'], summary: (row) => `${row.CLXX_CLLX} ${row.YKWMC}至${row.MKWMC}` },
      filters: {
        GS: oneOf('TCGL_KJDWID'),
        SQR: contains('TCGL_SQR'),
        // Both sides are booleans: 是 keeps the requests that have a TCGL_TCRID, and any other
        // wanted value keeps those without one.
        FPQK: ({ TCGL_TCRID }, wanted) => !!TCGL_TCRID === (wanted === '是'),
        TCR: anyOf('TCGL_TCR'),
        TCRQS: from('YQTCRQ'),
        TCRQE: until('YQTCRQ'),
      },
      show: (row) => ({ ...row, KJDW_JC: storeName(app, row.TCGL_KJDWID) }),
    },
    'RUN VIEW DEL',
  )
  // The seeding works through the declared requests, so it has to come after declare.
  seedTowing(app, requests)

  app.define({
    CAR_TCGL_SAVE(members, caller) {
      const request = requests.find(members, caller)
      // Any dispatcher may assign; changing an assignment is for whoever may edit the request.
      if (request.TCGL_TCRID) requests.editable(members, caller)
      // The ids and all their names are settled before the request is touched. One unknown id
      // refuses the whole save, so an assignment is never half written.
      const ids = idsOf(members.BDO?.TCRID)
      if (!ids.length) refuse('拖车人不允许为空！')
      const names = ids.map((id) => app.name('CAR_TCRY', 'TCRY_RYGH', id, 'TCRY_RYMC') || refuse(`拖车人 ${id} 不存在！`))
      // Ids and names are joined in the same order, so the second name belongs to the second id.
      // Both columns are replaced together, and a shorter list drops whoever was assigned before.
      Object.assign(request, { TCGL_TCRID: ids.join(','), TCGL_TCR: names.join(','), TCGL_BZ: text(members.BDO.BZ) })
    },
  })
}
