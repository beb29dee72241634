import { CartStore } from '../models/cart-store'
import { service } from '../tools/service'

/** What this page knows of the shopper's cart. */
export const cart = service(() => new CartStore())
