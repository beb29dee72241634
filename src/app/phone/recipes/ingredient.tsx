import { tracker } from '../../../bridge/analytics/analytics-dispatcher'
import type { ProductRecord } from '../../../client/records/product'
import { cartStore } from '../../../models/cart-store'
import { NamedButton } from '../../../pieces/named-button'

interface IngredientProps {
  /** As in "2 oz Brinewater Dry Gin". */
  name?: string | null
  /** What the store has for it. */
  product?: ProductRecord
  onOpenProduct(product: ProductRecord): void
}

/** A line of a recipe. What the store sells of it is a link, and goes into the cart with a tap. */
export function Ingredient({ name, product, onOpenProduct }: IngredientProps) {
  if (!product) return <li class="pm-item">{name}</li>
  const [before, link, after] = aroundProduct(name ?? '', product.name ?? '')
  return (
    <li class="pm-item">
      <span class="pm-item-text">
        <span>
          {before}
          <button type="button" onClick={() => onOpenProduct(product)}>
            {link}
          </button>
          {after}
        </span>
      </span>
      <CartButton product={product} />
    </li>
  )
}

/** The product's own name is the link where it stands in the ingredient's, else all of that. */
function aroundProduct(name: string, product: string): [string, string, string] {
  const start = name.indexOf(product)
  if (start < 0 || !product) return ['', name || product, '']
  const end = start + product.length
  return [name.slice(0, start), name.slice(start, end), name.slice(end)]
}

/** Puts one in or takes one out, of whatever size she has there. */
function CartButton({ product }: { product: ProductRecord }) {
  const option = product.merchants?.[0]?.product_options?.[0]
  const [line] = cartStore().optionsInCart(product)
  if (!option && !line) return null
  const bottle = line ?? { ...product, option }
  return (
    <NamedButton
      class={`pm-icon-button pm-item-end add ${line ? 'in-cart' : ''}`}
      label={line ? 'Remove from Cart' : 'Add to Cart'}
      icon={line ? 'fa-cart-minus' : 'fa-cart-plus'}
      iconOnly
      isBusy={cartStore().isBusyWith(bottle)}
      onClick={() => {
        tracker().trackEvent('Product', 'addToCart', product.name)
        if (line) cartStore().decreaseQuantity(line)
        else cartStore().addMissing(bottle)
      }}
    >
      {line ? `Remove ${product.name} from the cart` : `Add ${product.name} to the cart`}
    </NamedButton>
  )
}
