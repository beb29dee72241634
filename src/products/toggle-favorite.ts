import { accepted } from '../client/accepted'
import { orvix } from '../client/orvix'
import type { ProductRecord } from '../client/records/product'
import { messages } from '../common/message-service'

const underWay = new WeakSet<ProductRecord>()

/** Turns a product's heart at once, and back when the backend refuses; until then it takes no tap. */
export async function toggleFavorite(product: ProductRecord): Promise<void> {
  if (underWay.has(product)) return
  underWay.add(product)
  const isFavorite = !product.customer_favorite
  product.customer_favorite = isFavorite
  const { addFavorite, removeFavorite } = orvix().favorites
  const merchantId = product.merchants?.[0]?.merchant_id
  try {
    if (!merchantId) throw new Error('No store sells this product at the moment.')
    await accepted((isFavorite ? addFavorite : removeFavorite)(merchantId, product.id))
  } catch (failure) {
    product.customer_favorite = !isFavorite
    messages().error(failure)
  }
  underWay.delete(product)
}
