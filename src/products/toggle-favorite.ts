/*
 * Lets one change per product record run at a time: further taps are ignored until the backend has
 * answered.
 */
import { dataOrThrow } from '../client/data-or-throw'
import { orvix } from '../client/orvix'
import type { ProductRecord } from '../client/records/product'
import { messages } from '../common/message-service'
import { isFavorite, setFavoriteLocally } from '../models/favorites'

/**
 * Compares records by identity, so two records of one product don't block each other. Being weak,
 * the set keeps no record in memory.
 */
const pendingFavorites = new WeakSet<ProductRecord>()

/** The heart on the screen changes at once, and changes back if the backend refuses. */
export async function toggleFavorite(product: ProductRecord): Promise<void> {
  if (pendingFavorites.has(product)) return
  pendingFavorites.add(product)
  const wasFavorite = isFavorite(product)
  setFavoriteLocally(product, !wasFavorite)
  const { addFavorite, removeFavorite } = orvix().favorites
  const merchantId = product.merchants?.[0]?.merchant_id
  try {
    // Thrown inside the `try`, so a missing merchant is undone and reported like a refusal.
    if (!merchantId) throw new Error('No store sells this product at the moment.')
    await dataOrThrow((wasFavorite ? removeFavorite : addFavorite)(merchantId, product.id))
  } catch (failure) {
    setFavoriteLocally(product, wasFavorite)
    messages().failure(failure)
  }
  pendingFavorites.delete(product)
}
