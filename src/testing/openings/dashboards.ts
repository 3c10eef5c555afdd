/*
 * Hands the one page listed here a fixed customer key.
 */
import type { Openings } from '../openings'

export default {
  'html/crmreport/RF_PUB/khgzmxview': { extras: { KHID: 'KH10004' } },
} satisfies Openings
