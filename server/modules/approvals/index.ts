/** General approvals, and requests to use a seal, which a phone only shows to those who have to decide. */
import { refuse, type Application } from '../../app'
import { now } from '../../dates'
import { contains, documents, equals } from '../../declare'
import { addMenu } from '../../menu'
import { companyName, departmentName, userName } from '../../names'
import { officePhotos } from '../../photos'
import { byScope } from '../../rights'
import { columns, text } from '../../values'
import { defineProcess, stepName, taskOf } from '../../workflow'
import { seed } from './rows'

/**
 * Rows of SO are read in two places: the save below looks up an order number in them, and the
 * seeding takes the first order as a fallback, which would throw on an empty table.
 */
export const needs = ['catalogue', 'orders']

/**
 * Both processes run through these steps. The sample rows name the same ids to say how far a
 * request has come, so a changed id must be changed there too.
 */
const steps = [
  { id: '0010', name: '填写申请' },
  { id: '0020', name: '部门经理审批', roles: ['XSJL'] },
  { id: '0030', name: '总经理审批', roles: ['ZJL'] },
]

export default function approvals(app: Application) {
  addMenu(app, '办公协同', { name: '通用审批', url: 'html/oa/tysplist', icon: 'approval.svg', rank: 35 })
  defineProcess(app, { id: 'SP_TYSP', name: '通用审批', view: 'oa/tyspview', steps })
  defineProcess(app, { id: 'AW_TYSPYY', name: '用印审批', view: 'oa/tyspyyview', steps })
  // An unknown type refuses the whole request. Since show calls this as well as save, a stored
  // request can be shown only as long as its type exists in TYSPLX.
  const typeOf = (id: unknown) => app.find('TYSPLX', 'TYSPLX_ID', id) ?? refuse('审批类型不存在！')

  const general = documents(app, {
    title: '通用审批',
    table: 'TYSP',
    key: 'TYSP_ID',
    id: 'SPID',
    prefix: 'SP',
    menu: 'html/oa/tysplist',
    company: 'TYSP_KJDWID',
    // General approvals and seal requests lie in the same table TYSP. The process id in TYSP_WFID
    // is what keeps the two kinds apart.
    only: ({ TYSP_WFID }) => TYSP_WFID === 'SP_TYSP',
    approval: { process: 'SP_TYSP', summary: (request) => request.TYSP_TITLE },
    filters: { SWLX: byScope(app, 'TYSP_WFINST'), SPLX: equals('TYSP_LXID'), SPXX: contains('TYSP_TITLE', 'TYSP_TEXT', 'TYSP_KZ1') },
    show: (request) => ({
      ...request,
      TYSPLXMC: typeOf(request.TYSP_LXID).TYSPLX_MC,
      TYSPLXKZMC: typeOf(request.TYSP_LXID).TYSPLX_KZ,
      TYSP_CJR: userName(app, request.TYSP_CJRID),
      WPNAME: stepName(app, taskOf(app, request.TYSP_WFINST)),
    }),
    // The checks come before the photos are handled, so a refused request never reaches
    // officePhotos. An order number is looked up only for types whose TYSPLX_KZ is exactly '订单编号';
    // for other types KZ1 is stored as it comes.
    save(head, _, { user, files }, stored) {
      if (typeOf(head.SPLX).TYSPLX_KZ === '订单编号' && !app.find('SO', 'SO_SOID', head.KZ1)) refuse('销售订单不存在！')
      if (!text(head.SPBT) || !text(head.SPNR)) refuse('审批主题和审批事项不允许为空！')
      // Creator, time and company are set only when nothing is stored yet, so that a later edit by
      // somebody else doesn't take the request over. In the column list, LXID=SPLX fills TYSP_LXID
      // from the request's SPLX.
      return {
        ...(!stored && { TYSP_CJRID: user.USRID, TYSP_CJSJ: now(), TYSP_KJDWID: user.KJDW }),
        ...columns('TYSP_', 'LXID=SPLX TITLE=SPBT TEXT=SPNR KZ1 KZ2 KZ3', head),
        TYSP_IMAGE: officePhotos(app, 'TYSP', files),
      }
    },
  })

  const seals = documents(app, {
    title: '用印审批',
    table: 'TYSP',
    key: 'TYSP_ID',
    id: 'XH',
    prefix: 'YY',
    menu: [],
    // This is the counterpart of the condition on the general approvals; the two process ids must
    // stay different, or each list would take in the other's rows.
    only: ({ TYSP_WFID }) => TYSP_WFID === 'AW_TYSPYY',
    approval: { process: 'AW_TYSPYY', summary: (request) => request.TYSP_SXNR },
    show: (request) => ({
      ...request,
      USRNAME: userName(app, request.TYSP_CJRID),
      KJDW_JC: companyName(app, request.TYSP_KJDWID),
      BM_MC: departmentName(app, request.TYSP_BMID),
    }),
  })

  app.define({
    OA_GETTYSPLIST: general.list(),
    OA_GETTYSPVIEW: general.view,
    // The request carries its fields side by side, while save expects a TYPE and a BDO. The whole
    // set of members is passed as the BDO, which save above then reads as its head.
    SAVETYSP: (members, caller) => general.save({ TYPE: members.SAVETYPE, BDO: members }, caller),
    OA_DELETETYSP: general.remove,
    ER_TYSPYY_VIEW: seals.view,
  })

  seed(app, general, seals)
}
