/** The point that the user has chosen on a map. Choices are numbered: no late position or address undoes a newer one. */
import { shallowReactive } from 'vue'
import { locate, type Position } from '@/platform/position'
import { addressOf, pointOf } from '@/logic/places'
import type { Mark, Page, Viewport } from '@/kit'

const zoom = 15

export function useSpot() {
  let choices = 0
  const spot = shallowReactive({
    view: undefined as Viewport | undefined,
    /** The bubble's one line is the address, once it is known. */
    pin: undefined as Mark | undefined,
    /** Settles when the newest point has its address, or will get none. */
    described: Promise.resolve(false),

    /** Shows the stored point that the page was handed, if it is whole. */
    showPassed({ extra }: Page) {
      const point = pointOf(extra('PASS_JD'), extra('PASS_WD'))
      if (point && extra('PASS_DZ')) Object.assign(spot, { view: { centre: point, zoom }, pin: { point, lines: [extra('PASS_DZ')] } })
      return !!spot.pin
    },
    /** The map stays where it is. Tells whether the point got its address. */
    take(point: Position): Promise<boolean> {
      const own = ++choices
      spot.pin = { point, lines: [] }
      return (spot.described = addressOf(point).then((address) => {
        if (own !== choices || !address) return false
        spot.pin = { point, lines: [address] }
        return true
      }))
    },
    goTo(point: Position): Promise<boolean> {
      spot.view = { centre: point, zoom }
      return spot.take(point)
    },
    async goToUser(): Promise<boolean> {
      const own = ++choices
      const point = await locate()
      return !!point && own === choices && spot.goTo(point)
    },
  })
  return spot
}
