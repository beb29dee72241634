import type { ProductRecord } from '../client/records/product'
import { textOf } from '../tools/text-of'
import { NamedButton } from './named-button'
import { stopEvent } from './stop-event'

interface HeartProps {
  product: ProductRecord
  onToggle(): void
}

/** Whether a product is one of the shopper's favourites. */
export function Heart({ product, onToggle }: HeartProps) {
  const isFavorite = product.customer_favorite
  const name = textOf(product.name) || 'this'
  return (
    <NamedButton
      class="pm-icon-button"
      label={isFavorite ? 'Remove from Favorites' : 'Add to Favorites'}
      icon={isFavorite ? 'fa-heart-full pm-primary-alt-color' : 'fa-heart'}
      iconOnly
      onClick={event => {
        stopEvent(event)
        onToggle()
      }}
    >
      {isFavorite ? `Remove ${name} from your favorites` : `Add ${name} to your favorites`}
    </NamedButton>
  )
}
