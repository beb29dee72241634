/*
 * Draws a product's favourites button from what `isFavorite` says at each render, and leaves the
 * change itself to `onToggle`, so the icon and texts switch only when it renders again.
 */
import type { ProductRecord } from '../client/records/product'
import { isFavorite } from '../models/favorites'
import { textOf } from '../tools/text-of'
import { NamedButton } from './named-button'
import { stopEvent } from './stop-event'

interface HeartProps {
  product: ProductRecord
  onToggle(): void
}

/** Whether a product is one of the shopper's favourites. */
export function Heart({ product, onToggle }: HeartProps) {
  const isOne = isFavorite(product)
  // A product without a name still gets a whole sentence: "Add this to your favorites".
  const name = textOf(product.name) || 'this'
  return (
    <NamedButton
      class="pm-icon-button"
      label={isOne ? 'Remove from Favorites' : 'Add to Favorites'}
      icon={isOne ? 'fa-heart-full pm-primary-alt-color' : 'fa-heart'}
      iconOnly
      onClick={event => {
        stopEvent(event)
        onToggle()
      }}
    >
      {isOne ? `Remove ${name} from your favorites` : `Add ${name} to your favorites`}
    </NamedButton>
  )
}
