import { Component, type ComponentChildren } from 'preact'
import { generateUniqueId } from '../../bridge/unique-id'
import { failureText } from '../../client/failure-text'
import { badgeLabel, productOptions } from '../../models/option-texts'
import type { ProductModel } from '../../models/product-model'
import { ChoiceLink, isForOtherWindow } from '../../pieces/choice-link'
import { Heart } from '../../pieces/heart'
import { NamedButton } from '../../pieces/named-button'
import { ProductImage } from '../../pieces/product-image'
import { ProductPrice } from '../../pieces/product-price'
import { ratingLabel } from '../../pieces/stars'
import { Stepper } from '../../pieces/stepper'
import { stopEvent } from '../../pieces/stop-event'
import { oneDecimal } from '../../tools/one-decimal'
import { textOf } from '../../tools/text-of'
import { Markup } from '../../view/markup'
import { fitHeadingLevel } from '../fit-heading-level'
import { actions } from '../services/actions'
import { cart } from '../services/cart'
import { orvixApi } from '../services/orvix-api'
import { type ProductInput, ShownProduct } from './shown-product'

interface Parts {
  showQuantityControl?: boolean
  showProductItemCart?: boolean
  showFavorite?: boolean
}

interface ProductItemProps {
  product?: ProductInput
  /** Where the product has its page, for another window. A plain tap leaves opening it to the host. */
  productUrl?: string
  /** Classes of the host's own. */
  styleGuide?: string
  /** Given at all, it names every optional part that shows. */
  productItemDisplayConfig?: Parts
}

const ALL: Parts = { showQuantityControl: true, showProductItemCart: true, showFavorite: true }

/** A product in a grid. Its name covers the tile, which opens it; the other buttons lie above. */
export class ProductItem extends Component<ProductItemProps> {
  private readonly shown = new ShownProduct()
  private readonly nameId = `pm-product-${generateUniqueId()}`

  render(props: ProductItemProps) {
    const { product, productUrl, styleGuide = '', productItemDisplayConfig: parts = ALL } = props
    const model = this.shown.modelOf(product)
    if (!model) return null
    const isForSale = cart().isForSale(model)
    const isSoldOut = cart().isOutOfStock(model)
    return (
      // biome-ignore lint/a11y/useKeyWithClickEvents: keys press the name's button
      <article
        class={`pm-product-wrapper ${styleGuide} ${isSoldOut ? 'sold-out' : ''}`}
        // Merchants' scripts find it by this label; people hear the name.
        aria-label="pm-product-wrapper"
        aria-labelledby={this.nameId}
        onClick={event => {
          event.stopPropagation()
          if (isForOtherWindow(event)) return
          event.preventDefault()
          actions.openProduct(model, productUrl)
        }}
      >
        <div class="pm-stage">
          <ProductImage product={model} size="large" isNamed />
          <Fixed product={model} draw={leftMarks} />
          <div class="marks-right">
            {isForSale && parts.showFavorite && <Favorite product={model} />}
            <Fixed product={model} draw={rightMarks} />
          </div>
          {isForSale && parts.showQuantityControl && <InCart product={model} />}
        </div>
        <Fixed product={model} draw={priceAndSize} />
        <h3 ref={fitHeadingLevel} class="name">
          <ChoiceLink class="pm-covering" href={productUrl} id={this.nameId}>
            {model.name}
          </ChoiceLink>
        </h3>
        {isForSale && parts.showProductItemCart && (
          <CartButton product={model} productUrl={productUrl} />
        )}
      </article>
    )
  }
}

interface PartProps {
  product: ProductModel
}

interface FixedProps extends PartProps {
  draw(product: ProductModel): ComponentChildren
}

/** What a product's record says is drawn once: of a hundred tiles, few change with the cart. */
class Fixed extends Component<FixedProps> {
  override shouldComponentUpdate({ product }: FixedProps) {
    return product !== this.props.product
  }

  render({ product, draw }: FixedProps) {
    return draw(product)
  }
}

function leftMarks({ product_rating, productBadges, badge, history_count = 0 }: ProductModel) {
  const rating = Math.max(Number(product_rating) || 0, 0)
  return (
    <div class="marks-left">
      <span class={`pm-rating ${rating ? '' : 'none'}`} role="img" aria-label={ratingLabel(rating)}>
        <i class="fa fa-star" />
        {oneDecimal(rating)}
      </span>
      {productBadges?.slice(0, 3).map(mark => (
        <span role="img" aria-label={badgeLabel(mark)}>
          <Markup text={mark.mini_badge_html} />
        </span>
      ))}
      {badge && (
        <span
          class="pm-badge pm-discount-banner-alt-color pm-primary-alt-background"
          style={badge.style}
        >
          {badgeLabel(badge)}
        </span>
      )}
      {history_count > 0 && <span class="pm-badge quiet">x{history_count}</span>}
    </div>
  )
}

function rightMarks({ isStaffPick, hasStaffPickDescription, productBadgeIcons }: ProductModel) {
  const bookmark = hasStaffPickDescription ? 'fa-bookmark-full' : 'fa-bookmark'
  return (
    <>
      {isStaffPick && (
        <span class="staff-pick" title="Staff pick" role="img" aria-label="Staff pick">
          <i class={`fa ${bookmark} pm-primary-alt-fill`} />
        </span>
      )}
      {productBadgeIcons?.slice(0, 3).map(icon => (
        <span class="badge-icon" title={badgeLabel(icon)} role="img" aria-label={badgeLabel(icon)}>
          <Markup text={icon.mini_badge_html} />
        </span>
      ))}
    </>
  )
}

function priceAndSize(product: ProductModel) {
  return (
    <>
      {cart().isForSale(product) && <ProductPrice product={product} />}
      <p class="options pm-note">{productOptions(product, true)}</p>
    </>
  )
}

/** The heart follows the backend's answer; until it is there, further taps change nothing. */
class Favorite extends Component<PartProps> {
  private isAsking = false

  private async toggle() {
    if (this.isAsking) return
    this.isAsking = true
    try {
      await orvixApi.toggleFavorite(this.props.product)
    } catch (reason) {
      actions.showMessage('Error', failureText(reason))
    }
    this.isAsking = false
  }

  render({ product }: PartProps) {
    return <Heart product={product} onToggle={() => this.toggle()} />
  }
}

/** How many are in the cart, at the bottle's foot. */
function InCart({ product }: PartProps) {
  if (!cart().isInCart(product)) return null
  const quantity = cart().quantityInCart(product)
  return (
    // biome-ignore lint/a11y/useKeyWithClickEvents: it only keeps taps from the tile
    // biome-ignore lint/a11y/noStaticElementInteractions: as above
    <span class="in-cart-quantity" onClick={stopEvent}>
      <Stepper
        value={quantity}
        least={0}
        onStep={(_, by) => {
          if (by > 0) cart().increaseQuantity(product)
          else cart().decreaseQuantity(product)
        }}
      />
    </span>
  )
}

/** Puts one in, or takes all out. What has no option to sell is opened instead. */
function CartButton({ product, productUrl }: PartProps & { productUrl?: string }) {
  if (!(product.show_add_to_cart ?? true)) return null
  const isInCart = Boolean(cart().isInCart(product))
  const name = textOf(product.name) || 'this'
  return (
    <NamedButton
      class={`pm-icon-button add ${isInCart ? 'in-cart' : ''}`}
      label={isInCart ? 'Remove from Cart' : 'Add to Cart'}
      icon={isInCart ? 'fa-cart-minus' : 'fa-cart-plus'}
      iconOnly
      isBusy={cart().isBusyWith(product)}
      onClick={event => {
        stopEvent(event)
        if (product.canAddToCart()) cart().addOrRemoveProduct(product)
        else actions.openProduct(product, productUrl)
      }}
    >
      {isInCart ? `Remove ${name} from the cart` : `Add ${name} to the cart`}
    </NamedButton>
  )
}
