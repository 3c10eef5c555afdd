/** Other deliveries: vehicles sent to a customer, which their drivers accept and hand over. */
import { refuse, type Application, type Caller, type Row } from '../../app'
import { contains, declare } from '../../declare'
import { addMenu } from '../../menu'
import { seed } from './rows'

/**
 * Registers the menu entry, the `QTPSD` documents with their vehicle lines, and the two commands
 * that a driver sends. Both commands pass through `toDeliver`, which finds the dispatch, checks
 * the caller against its lines and refuses once it has been handed over. The two Y/N columns hold
 * the whole state: they choose the tab of the list, and acceptance has to come before the
 * hand-over.
 */
export const needs = ['customers']

const accepted = ({ QTPSD_JIED }: Row) => QTPSD_JIED === 'Y'
const handedOver = ({ QTPSD_JIAOD }: Row) => QTPSD_JIAOD === 'Y'

export default function dispatches(app: Application) {
  addMenu(app, '库存采购', {
    name: '其他配送单',
    url: 'html/CC/CC_QTPSD/qtpsdlist',
    icon: 'dispatch.svg',
    flag: 'Y',
    roles: ['CKGLY', 'ZJL'],
    rank: 30,
  })

  const sent = declare(app, 'CC_QTPSD', {
    title: '配送单',
    table: 'QTPSD',
    key: 'QTPSD_ID',
    id: 'ID',
    prefix: 'PS',
    menu: 'html/CC/CC_QTPSD/',
    company: 'QTPSD_KJDWID',
    lines: { QTPSDCL: { table: 'QTPSDCL', parent: 'QTPSDCL_ID' } },
    filters: {
      ID: contains('QTPSD_ID'),
      PCSY: contains('QTPSD_PCSY'),
      KHXX: contains('QTPSD_KHMC', 'QTPSD_KHDH', 'QTPSD_KHDZ'),
      // The plates stand in the lines, so one matching vehicle is enough for the dispatch. `sent`
      // is read only when the filter runs, after `declare` has returned.
      PSCL: (row, wanted, caller): boolean => sent.linesOf(row).some((vehicle) => contains('QTPSDCL_CPH')(vehicle, wanted, caller)),
    },
    tabs: {
      member: 'CXZT',
      inner: 'QTPSD',
      codes: { 1: (row) => !accepted(row), 2: (row) => accepted(row) && !handedOver(row), 3: handedOver },
    },
  })
  seed(app, sent)

  function toDeliver(members: Row, caller: Caller) {
    const dispatch = sent.find(members, caller)
    // An empty phone number in a line matches nobody, not even a user who has no number either.
    const delivers = sent.linesOf(dispatch).some(({ QTPSDCL_SHRSJ }) => QTPSDCL_SHRSJ && QTPSDCL_SHRSJ === caller.user.USRMOBIL)
    if (!delivers) refuse('非送货人，不允许操作！')
    return handedOver(dispatch) ? refuse('已交单，不允许操作！') : dispatch
  }
  app.define({
    // Any value but "Y", or a missing BDO, stores "N", so a driver can take back an acceptance
    // until the hand-over.
    CC_QTPSD_JIED: (members, caller) => void (toDeliver(members, caller).QTPSD_JIED = members.BDO?.JIED === 'Y' ? 'Y' : 'N'),
    CC_QTPSD_JIAOD(members, caller) {
      const dispatch = toDeliver(members, caller)
      dispatch.QTPSD_JIAOD = accepted(dispatch) ? 'Y' : refuse('未接单，不允许操作！')
    },
  })
}
