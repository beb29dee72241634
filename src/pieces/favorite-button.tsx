/*
 * Draws a heart button whose icon and texts depend on whether the product is a favourite at the
 * moment of drawing. It keeps no state and changes nothing itself: a click goes to `onToggle`, and
 * the new state shows once the button is drawn again.
 */
import type { ProductRecord } from '../client/records/product'
import { isFavorite } from '../models/favorites'
import { toText } from '../tools/to-text'
import { FixedAriaLabelButton } from './fixed-aria-label-button'
import { stopEvent } from './stop-event'

interface FavoriteButtonProps {
  product: ProductRecord
  onToggle(): void
}

/** A button that shows whether a product is one of the shopper's favourites, and adds or removes it. */
export function FavoriteButton({ product, onToggle }: FavoriteButtonProps) {
  const isInFavorites = isFavorite(product)
  // A product without a usable name gives "Add this to your favorites".
  const name = toText(product.name) || 'this'
  return (
    <FixedAriaLabelButton
      class="pm-icon-button"
      fixedAriaLabel={isInFavorites ? 'Remove from Favorites' : 'Add to Favorites'}
      icon={isInFavorites ? 'fa-heart-full pm-primary-alt-color' : 'fa-heart'}
      iconOnly
      onClick={event => {
        stopEvent(event)
        onToggle()
      }}
    >
      {isInFavorites ? `Remove ${name} from your favorites` : `Add ${name} to your favorites`}
    </FixedAriaLabelButton>
  )
}
