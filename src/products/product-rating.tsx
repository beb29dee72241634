import type { ProductRecord } from '../client/records/product'
import { Stars } from '../pieces/stars'

/** How shoppers rate a product, and how many did. */
export function ProductRating({ product }: { product: ProductRecord }) {
  const count = product.number_of_product_ratings ?? 0
  return (
    <>
      <Stars rating={product.product_rating} />
      {count > 0 && (
        <span class="pm-note">
          {count.toLocaleString('en-US')} {count > 1 ? 'reviews' : 'review'}
        </span>
      )}
    </>
  )
}
