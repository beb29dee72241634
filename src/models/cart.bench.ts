import { encodeParams } from '../client/encode-params'
import { orvix } from '../client/orvix'
import type { ProductRecord } from '../client/records/product'
import { Cart } from './cart'

export const title = 'a line added to a cart of 200 lines, as a ratio to one of 20'

/**
 * Returns how many times longer it takes to add a product to a large cart than to a small one. Requests are
 * encoded, because that takes time, too, but not sent.
 */
export default async function largeCartTimeRatio(): Promise<number> {
  const client = orvix()
  const send = client._performAjaxCall
  client._performAjaxCall = async ({ data }) => encodeParams(data ?? {})
  try {
    const [small, large] = [cartOf(20), cartOf(200)]
    for (let warmUp = 0; warmUp < 200; warmUp++) measureAdding(small) + measureAdding(large)
    const ratios = Array.from({ length: 101 }, () => measureAdding(large) / measureAdding(small))
    return ratios.sort((a, b) => a - b)[50] as number
  } finally {
    client._performAjaxCall = send
  }
}

/** Returns the time in ms that adding a product takes. Then the product is removed again. */
function measureAdding(cart: Cart): number {
  const added = bottle(cart.numberOfProducts())
  const start = performance.now()
  cart.addProduct(added)
  const spent = performance.now() - start
  cart.products.delete(cart._getProductKey(added))
  return spent
}

function cartOf(lines: number): Cart {
  const cart = new Cart('delivery')
  for (let line = 0; line < lines; line++) cart.addProduct(bottle(line), 1, true)
  return cart
}

function bottle(line: number): ProductRecord {
  const wrap = { id: 'wrap', title: 'Gift wrap', fee: 4 }
  return {
    id: `5f1d7f0e${line}a`,
    name: `Bottle ${line}`,
    option: {
      option_id: `option-${line}`,
      merchant_id: '5b9a1c2d3e4f5a6b7c8d9e0f',
      price: 19.99,
      quantity: 12,
      product_modifiers: [wrap],
      selected_product_modifiers: line % 4 ? [] : [wrap],
    },
  }
}
