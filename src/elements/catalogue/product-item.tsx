import { Component, type ComponentChildren } from 'preact'
import { generateUniqueId } from '../../bridge/unique-id'
import { failureText } from '../../client/failure-text'
import { badgeLabel, productOptions } from '../../models/option-texts'
import type { ProductModel } from '../../models/product-model'
import { ChoiceLink, isNewTabClick } from '../../pieces/choice-link'
import { FavoriteButton } from '../../pieces/favorite-button'
import { FixedAriaLabelButton } from '../../pieces/fixed-aria-label-button'
import { ProductImage } from '../../pieces/product-image'
import { ProductPrice } from '../../pieces/product-price'
import { ratingLabel } from '../../pieces/stars'
import { Stepper } from '../../pieces/stepper'
import { stopEvent } from '../../pieces/stop-event'
import { oneDecimal } from '../../tools/one-decimal'
import { toText } from '../../tools/to-text'
import { Markup } from '../../view/markup'
import { fitHeadingLevel } from '../fit-heading-level'
import { actions } from '../services/actions'
import { backendApi } from '../services/backend-api'
import { cart } from '../services/cart'
import { type ProductInput, ProductModelCache } from './product-model-cache'

interface OptionalParts {
  /** The quantity in the cart, with buttons to change it. */
  showQuantityControl?: boolean
  /** Not the cart, but the button that adds the product to the cart or removes it. */
  showProductItemCart?: boolean
  /** The heart that makes the product a favourite. */
  showFavorite?: boolean
}

interface ProductItemProps {
  product?: ProductInput
  /**
   * The URL of the product's page, for a new tab. After a normal tap, the store's catalogue on the merchant's
   * page shows the product. A page without this catalogue opens the URL.
   */
  productUrl?: string
  /** Not a style guide, but additional CSS classes for the tile. */
  styleGuide?: string
  /** Which optional parts show. If this is set, a part that isn't listed is hidden. */
  productItemDisplayConfig?: OptionalParts
}

const ALL_PARTS: OptionalParts = {
  showQuantityControl: true,
  showProductItemCart: true,
  showFavorite: true,
}

/**
 * A product as a tile. The link with the product's name covers the whole tile, so that a tap anywhere opens the
 * product. The buttons for the cart and the favourites lie on top of this link.
 */
export class ProductItem extends Component<ProductItemProps> {
  private readonly modelCache = new ProductModelCache()
  private readonly nameElementId = `pm-product-${generateUniqueId()}`

  render(props: ProductItemProps) {
    const {
      product,
      productUrl,
      styleGuide = '',
      productItemDisplayConfig: parts = ALL_PARTS,
    } = props
    const model = this.modelCache.getModel(product)
    if (!model) return null
    const isForSale = cart().isForSale(model)
    const isSoldOut = cart().isOutOfStock(model)
    return (
      // biome-ignore lint/a11y/useKeyWithClickEvents: the keyboard reaches the link with the name
      <article
        class={`pm-product-wrapper ${styleGuide} ${isSoldOut ? 'sold-out' : ''}`}
        // Merchants' scripts find the tile by this label. Screen readers ignore it, because `aria-labelledby`
        // takes precedence.
        aria-label="pm-product-wrapper"
        aria-labelledby={this.nameElementId}
        onClick={event => {
          event.stopPropagation()
          if (isNewTabClick(event)) return
          event.preventDefault()
          actions.openProduct(model, productUrl)
        }}
      >
        <div class="pm-stage">
          <ProductImage product={model} size="large" hasNameBeside />
          <RenderedOncePerProduct product={model} draw={renderRatingAndBadges} />
          <div class="marks-right">
            {isForSale && parts.showFavorite && <FavoriteToggle product={model} />}
            <RenderedOncePerProduct product={model} draw={renderStaffPickAndBadgeIcons} />
          </div>
          {isForSale && parts.showQuantityControl && <QuantityInCart product={model} />}
        </div>
        <RenderedOncePerProduct product={model} draw={renderPriceAndSize} />
        <h3 ref={fitHeadingLevel} class="name">
          <ChoiceLink class="pm-covering" href={productUrl} id={this.nameElementId}>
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

interface RenderedOncePerProductProps extends PartProps {
  draw(product: ProductModel): ComponentChildren
}

/**
 * A part of the tile that renders again only if the page has set another product or option. Each change of the
 * cart draws the page again, and a page can have a hundred tiles.
 */
class RenderedOncePerProduct extends Component<RenderedOncePerProductProps> {
  override shouldComponentUpdate({ product }: RenderedOncePerProductProps) {
    return product !== this.props.product
  }

  render({ product, draw }: RenderedOncePerProductProps) {
    return draw(product)
  }
}

function renderRatingAndBadges({
  product_rating,
  productBadges,
  badge,
  history_count = 0,
}: ProductModel) {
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

function renderStaffPickAndBadgeIcons({
  isStaffPick,
  hasStaffPickDescription,
  productBadgeIcons,
}: ProductModel) {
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

function renderPriceAndSize(product: ProductModel) {
  return (
    <>
      <ProductPrice product={product} />
      <p class="options pm-note">{productOptions(product, true)}</p>
    </>
  )
}

/** The heart changes when the backend has answered. Until then, further taps do nothing. */
class FavoriteToggle extends Component<PartProps> {
  private isSending = false

  private async toggle() {
    if (this.isSending) return
    this.isSending = true
    try {
      await backendApi.toggleFavorite(this.props.product)
    } catch (reason) {
      actions.showMessage('Error', failureText(reason))
    }
    this.isSending = false
  }

  render({ product }: PartProps) {
    return <FavoriteButton product={product} onToggle={() => this.toggle()} />
  }
}

/** The quantity in the cart, at the bottom of the picture, with buttons to change it. */
function QuantityInCart({ product }: PartProps) {
  if (!cart().isInCart(product)) return null
  const quantity = cart().quantityInCart(product)
  return (
    // biome-ignore lint/a11y/useKeyWithClickEvents: it only keeps taps from reaching the tile
    // biome-ignore lint/a11y/noStaticElementInteractions: as above
    <span class="in-cart-quantity" onClick={stopEvent}>
      <Stepper
        value={quantity}
        min={0}
        onStep={(_, by) => {
          if (by > 0) cart().increaseQuantity(product)
          else cart().decreaseQuantity(product)
        }}
      />
    </span>
  )
}

/**
 * A button that adds one unit to the cart, or removes all units. Opens the product if none of its options can
 * be added.
 */
function CartButton({ product, productUrl }: PartProps & { productUrl?: string }) {
  if (!(product.show_add_to_cart ?? true)) return null
  const isInCart = Boolean(cart().isInCart(product))
  const name = toText(product.name) || 'this'
  return (
    <FixedAriaLabelButton
      class={`pm-icon-button add ${isInCart ? 'in-cart' : ''}`}
      fixedAriaLabel={isInCart ? 'Remove from Cart' : 'Add to Cart'}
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
    </FixedAriaLabelButton>
  )
}
