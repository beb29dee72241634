/*
 * Renders a product as a row with image, name, properties, marks and, if it is for sale, the
 * controls to buy it. `product.option` is the state that the parts share: it is set before the
 * first render, `OptionSelect` overwrites it, and the badge, the staff pick and the cart button go
 * by it. Whether the product is in the cart, sold out or busy is asked of the cart store at each
 * render, so the row keeps no copy of that.
 */
import { Component } from 'preact'
import type { ProductOptionRecord, ProductRecord } from '../client/records/product'
import { actionsService } from '../common/actions-service'
import { cartStore } from '../models/cart-store'
import { isReduced } from '../models/option-prices'
import { productOption } from '../models/option-texts'
import { ChoiceLink } from '../pieces/choice-link'
import { FavoriteButton } from '../pieces/favorite-button'
import { FixedAriaLabelButton } from '../pieces/fixed-aria-label-button'
import { ProductImage } from '../pieces/product-image'
import { OptionPrice } from '../pieces/product-price'
import { inBackground } from '../tools/in-background'
import { isZero } from '../tools/is-zero'
import { formatMoney, formatPrice } from '../tools/money'
import { productPageUrl } from '../tools/store-page-url'
import { getBadgeAndStaffPick } from './get-badge-and-staff-pick'
import { getProductProperties } from './get-product-properties'
import { OptionBadge } from './option-badge'
import { ProductRating } from './product-rating'
import { toggleFavorite } from './toggle-favorite'

interface ProductRowProps {
  product: ProductRecord
  /** Address of the merchant's page that has the store front. */
  storeUrl?: string
}

/** A product in a list. The chosen option, like a bottle size, is written into the product's record. */
export class ProductRow extends Component<ProductRowProps> {
  /**
   * Runs before the first render, which therefore finds an option already chosen. An option chosen
   * earlier stays, even if it is sold out.
   */
  override componentWillMount() {
    const { product } = this.props
    const options = product.merchants?.[0]?.product_options ?? []
    // A missing quantity counts as 1, thus as in stock. The default doesn't apply to `null`, which
    // `Number` turns into 0.
    const isInStock = ({ quantity = 1 }) => Number(quantity) > 0
    // With stocks of 0, 5 and 3 the second option is chosen. With no stock at all it is the first,
    // and without options it stays undefined.
    product.option ??= options.find(isInStock) ?? options[0]
  }

  private openProduct() {
    inBackground(actionsService().performAction('openProduct', this.props.product))
  }

  render({ product, storeUrl }: ProductRowProps) {
    // Read anew at each render, because another option can have another badge.
    const { badge, isStaffPick, staffNotes } = getBadgeAndStaffPick(product)
    const { option } = product
    const isForSale = cartStore().isForSale(product)
    const isInCart = Boolean(cartStore().isInCart(product))
    const properties = getProductProperties(product)
    return (
      <article class={`product-item-container product-row ${isInCart ? 'is-in-cart' : ''}`}>
        <div class={`pm-stage ${cartStore().isOutOfStock(product) ? 'sold-out' : ''}`}>
          <ProductImage product={product} size="medium" hasNameBeside />
        </div>
        <div class="product-row-text">
          <h3 class="name">
            <ChoiceLink
              href={productPageUrl(storeUrl, product.id)}
              onChoose={() => this.openProduct()}
            >
              {product.name}
            </ChoiceLink>
          </h3>
          <p class="pm-note">{properties.map(pair => pair.join(': ')).join(', ')}</p>
          <p class="product-row-marks">
            {isStaffPick && (
              <i
                class={`fa fa-small ${staffNotes ? 'fa-bookmark-full' : 'fa-bookmark'}`}
                title="Staff pick"
                role="img"
                aria-label="Staff pick"
              />
            )}
            {badge && <OptionBadge badge={badge} customStyle={badge.discount_style} />}
            <ProductRating product={product} />
          </p>
        </div>
        {isForSale && (
          <div class="product-row-buy">
            <FavoriteButton product={product} onToggle={() => toggleFavorite(product)} />
            <OptionSelect product={product} />
            <FixedAriaLabelButton
              fixedAriaLabel="Add or remove product from cart"
              class="button-pellmora-outline"
              icon={isInCart ? 'fa-check' : 'fa-shopping-cart'}
              isBusy={cartStore().isBusyWith(product)}
              onClick={() => {
                // A product without options has nothing that could go into the cart, so the button
                // opens the product instead.
                if (option) cartStore().addOrRemoveProduct(product)
                else this.openProduct()
              }}
            >
              {isInCart ? 'Added to Cart' : 'Add to Cart'}
              <span class="pm-unseen">: {product.name}</span>
            </FixedAriaLabelButton>
          </div>
        )}
      </article>
    )
  }
}

/**
 * Shows the options of the first store, the same list from which the row picks its first choice. A
 * change is written straight into the record, not reported to the row through a callback.
 */
function OptionSelect({ product }: { product: ProductRecord }) {
  const options = product.merchants?.[0]?.product_options ?? []
  const { option } = product
  // Joins only the parts that exist: '$20.00' and '750 ml' become '$20.00 · 750 ml', but without a
  // price the text is just '750 ml', with no stray dot. A reduced option also names its former
  // price, because the list can't show it struck through.
  const optionText = (other: ProductOptionRecord) => {
    const text = [formatPrice(other.price), productOption(other)].filter(Boolean).join(' · ')
    return isReduced(other) ? `${text} (was ${formatMoney(other.original_price)})` : text
  }
  // With one option there is nothing to choose, so plain text replaces the list. With none, the
  // price is left out too.
  if (options.length < 2)
    return (
      <span>
        {option && <OptionPrice option={option} />} {productOption(option)}
      </span>
    )
  return (
    <span class="pm-select" translate={false}>
      <select
        class="pm-input"
        aria-label="Change product variations"
        value={option?.option_id}
        onChange={event => {
          const { value } = event.currentTarget
          // The list's values are always text, while an id in the record may be a number, hence
          // the comparison as text. If no option matches, the current one stays.
          product.option = options.find(({ option_id }) => String(option_id) === value) ?? option
        }}
      >
        {options.map(other => (
          <option
            key={other.option_id}
            value={String(other.option_id)}
            disabled={isZero(other.price)}
          >
            {optionText(other)}
          </option>
        ))}
      </select>
    </span>
  )
}
