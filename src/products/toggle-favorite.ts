import { dataOrThrow } from '../client/data-or-throw'
import { orvix } from '../client/orvix'
import type { ProductRecord } from '../client/records/product'
import { messages } from '../common/message-service'
import { isFavorite, setFavorite } from '../models/favorites'

const underWay = new WeakSet<ProductRecord>()

/** Turns a product's heart at once, and back when the backend refuses; until then it takes no tap. */
export async function toggleFavorite(product: ProductRecord): Promise<void> {
  if (underWay.has(product)) return
  underWay.add(product)
  const wasFavorite = isFavorite(product)
  setFavorite(product, !wasFavorite)
  const { addFavorite, removeFavorite } = orvix().favorites
  const merchantId = product.merchants?.[0]?.merchant_id
  try {
    if (!merchantId) throw new Error('No store sells this product at the moment.')
    await dataOrThrow((wasFavorite ? removeFavorite : addFavorite)(merchantId, product.id))
  } catch (failure) {
    setFavorite(product, wasFavorite)
    messages().error(failure)
  }
  underWay.delete(product)
}
