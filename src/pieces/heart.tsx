import type { ProductRecord } from '../client/records/product'
import { NamedButton } from '../pieces/named-button'
import { toggleFavorite } from './toggle-favorite'

/** Whether a product is one of the shopper's favourites. */
export function Heart({ product }: { product: ProductRecord }) {
  const { name, customer_favorite: isFavorite } = product
  return (
    <NamedButton
      class="pm-icon-button"
      label={isFavorite ? 'Remove from Favorites' : 'Add to Favorites'}
      icon={isFavorite ? 'fa-heart-full pm-primary-alt-color' : 'fa-heart'}
      iconOnly
      onClick={event => {
        event.stopPropagation()
        toggleFavorite(product)
      }}
    >
      {isFavorite ? `Remove ${name} from your favorites` : `Add ${name} to your favorites`}
    </NamedButton>
  )
}
