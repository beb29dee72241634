import { CartStore } from '../../models/cart-store'
import { service } from '../../tools/service'
import { refresh } from '../../view/refresh'

/** One mirror of the cart for all elements of the page, whoever placed them. */
export const cart = service(() => new CartStore('StoreFront', refresh))
