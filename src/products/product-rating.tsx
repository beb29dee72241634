import type { ProductRecord } from '../client/records/product'
import { Stars } from '../pieces/stars'

/** A product's average rating as stars, and the number of reviews. */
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
