/** What the catalogue and the page of one of its categories share: the materials, marked by what the cart holds. */
import { useList, usePage } from '@/kit'
import { useCart } from './cart'

export function useCatalogue(category: () => string) {
  const page = usePage()
  const cart = useCart()
  const list = useList({
    operation: 'CC_SFLI_WL',
    shape: 'con',
    key: 'WL_WLID',
    members: () => ({ APPFCFLID: category() }),
    replaced: cart.read,
    manual: true,
    // While the catalogue shows categories, there are no materials to ask for.
    deaf: true,
  })
  return { cart, list, openCart: () => page.open('html/CC/CC_SFLI/fcgwc') }
}
