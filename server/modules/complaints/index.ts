/** Customers' complaints about installations; a task order can be raised from one. */
import type { Application, Row } from '../../app'
import { contains, from, list, until } from '../../declare'
import { anyModule, reaches } from '../../rights'
import { idsOf } from '../../rows'
import { seed } from './rows'

export const needs = ['customers', 'catalogue']

export const shownComplaint = (app: Application, complaint: Row): Row => ({
  ...complaint,
  U_RWLX_NAME: app.name('U_RWLX', 'U_RWLX_ID', complaint.GCTSD_RWLX, 'U_RWLX_NAME'),
})

export default function complaints(app: Application) {
  seed(app)
  app.define({
    DLG_SELGCTSD_RUN: list({
      rows: (_, { user }) => app.table('GCTSD').filter(reaches(app, user, { menu: anyModule, company: 'GCTSD_KJDWID' })),
      filters: {
        KJDWID: ({ GCTSD_KJDWID }, wanted) => idsOf(wanted).includes(GCTSD_KJDWID),
        TSDID: contains('GCTSD_ID'),
        CJRQB: from('CJRQ'),
        CJRQE: until('CJRQ'),
        TSRQB: from('TSRQ'),
        TSRQE: until('TSRQ'),
        KHXX: contains('GCTSD_KHID', 'GCTSD_KHMC', 'GCTSD_KHDZ', 'GCTSD_KHDH'),
      },
      show: (complaint) => shownComplaint(app, complaint),
    }),
  })
}
