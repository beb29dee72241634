import { accepted } from '../client/accepted'
import { orvix } from '../client/orvix'
import type { ProductRecord } from '../client/records/product'
import { messages } from '../common/message-service'

let earlier = Promise.resolve()

/**
 * Turns a product's heart at once, and back when the backend refuses. Quick taps are sent one after
 * the other, so that the last one holds.
 */
export function toggleFavorite(product: ProductRecord): Promise<void> {
  const isFavorite = !product.customer_favorite
  product.customer_favorite = isFavorite
  earlier = earlier.then(async () => {
    const { addFavorite, removeFavorite } = orvix().favorites
    const merchantId = product.merchants?.[0]?.merchant_id
    try {
      if (!merchantId) throw new Error('No store sells this product at the moment.')
      await accepted((isFavorite ? addFavorite : removeFavorite)(merchantId, product.id))
    } catch (failure) {
      product.customer_favorite = !isFavorite
      messages().error(failure)
    }
  })
  return earlier
}
