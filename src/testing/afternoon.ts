/**
 * The tests of all pages run on one afternoon late in a month: earlier, lists of today or of this month have no rows yet.
 * Import this first, since some demo values take their dates as they are imported.
 */
import { vi } from 'vitest'

// Vue ignores a click at the very time at which its button appeared, and by default this clock stands still for 20 ms at a time.
const advanceTimeDelta = 1
vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-12-26T15:00'), shouldAdvanceTime: true, advanceTimeDelta })
