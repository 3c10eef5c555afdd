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
    manual: true,
    deaf: true,
  })
  return {
    cart,
    list,
    /** The first page, and the cart as it is now. */
    load: () => Promise.all([list.run(), cart.read()]),
    openCart: () => page.open('html/CC/CC_SFLI/fcgwc'),
  }
}
