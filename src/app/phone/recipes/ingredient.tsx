import { tracker } from '../../../bridge/analytics/analytics-dispatcher'
import type { ProductRecord } from '../../../client/records/product'
import { cartStore } from '../../../models/cart-store'
import { FixedAriaLabelButton } from '../../../pieces/fixed-aria-label-button'
import type { PublicText } from '../../../tools/public-text'

interface IngredientProps {
  /** Like "2 oz Brinewater Dry Gin". */
  name?: string | null
  product?: ProductRecord
  onOpenProduct(product: ProductRecord): void
}

/**
 * An ingredient of a recipe. If the store sells the ingredient, the name is a link to the product, with a
 * button for the cart.
 */
export function Ingredient({ name, product, onOpenProduct }: IngredientProps) {
  if (!product) return <li class="pm-item">{name}</li>
  const [before, link, after] = splitAtProduct(name ?? '', product.name ?? '')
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

/**
 * Splits the ingredient's name into the text before the link, the link's text, and the text after the link.
 * The link is the product's name or, if the ingredient's name doesn't contain that, the whole text.
 */
function splitAtProduct(name: string, product: string): [string, string, string] {
  const start = name.indexOf(product)
  if (start < 0 || !product) return ['', name || product, '']
  const end = start + product.length
  return [name.slice(0, start), name.slice(start, end), name.slice(end)]
}

/**
 * A button that adds a bottle of the product to the cart. If the cart already has a bottle of any size, the
 * button removes that bottle.
 */
function CartButton({ product }: { product: ProductRecord }) {
  const option = product.merchants?.[0]?.product_options?.[0]
  const [line] = cartStore().optionsInCart(product)
  if (!option && !line) return null
  const bottle = line ?? { ...product, option }
  return (
    <FixedAriaLabelButton
      class={`pm-icon-button pm-item-end add ${line ? 'in-cart' : ''}`}
      fixedAriaLabel={line ? 'Remove from Cart' : 'Add to Cart'}
      icon={line ? 'fa-cart-minus' : 'fa-cart-plus'}
      iconOnly
      isBusy={cartStore().isBusyWith(bottle)}
      onClick={() => {
        tracker().trackEvent('Product', 'addToCart', product.name as PublicText)
        if (line) cartStore().decreaseQuantity(line)
        else cartStore().addIfMissing(bottle)
      }}
    >
      {line ? `Remove ${product.name} from the cart` : `Add ${product.name} to the cart`}
    </FixedAriaLabelButton>
  )
}
