/** Where the user stands, for pages that record it. */
import { shallowReactive } from 'vue'
import { locate, type Position } from '@/platform/position'
import { addressOf, defaultCentre } from '@/logic/places'
import { usePage, type Viewport } from '@/kit'

const zoom = 18

/** With `renewal`, in milliseconds, the position follows the user. */
export function useWhereabouts(renewal?: number) {
  let asked = 0
  let found = 0
  const here = shallowReactive({
    view: undefined as Viewport | undefined,
    me: undefined as Position | undefined,
    /** The latest position together with its own address; none once an attempt has failed. */
    fix: undefined as (Position & { address: string }) | undefined,
    failed: false,

    async userLocation() {
      const own = ++asked
      here.failed = false
      const me = await locate()
      if (own !== asked) return
      Object.assign(here, { me, view: { centre: me ?? defaultCentre, zoom } })
      const address = me && (await addressOf(me))
      if (own !== asked) return
      here.fix = address ? { ...me, address } : undefined
      found = Date.now()
      here.failed = !address
    },
  })
  void here.userLocation()
  if (renewal) {
    const page = usePage()
    page.every(renewal, here.userLocation)
    page.onShow(() => {
      // The phone has been put away meanwhile, and may have been carried elsewhere.
      if (Date.now() - found > renewal) here.fix = undefined
      return here.userLocation()
    })
  }
  return here
}
export type Whereabouts = ReturnType<typeof useWhereabouts>
