/*
 * Draws a product's page and keeps the shopper's choice in step with the product record. A
 * different product gets a fresh OptionChoice, a report to the tracker and a request for related
 * products, while a newer record of the same product takes over the chosen option. The choice is
 * set up before the first drawing, because render and its two helpers read it without a check.
 * Choices made in the custom elements come back to that object through callbacks, and the related
 * products arrive later, guarded against an answer that is out of date.
 */
import { Component, type ComponentChildren } from 'preact'
import { tracker } from '../bridge/analytics/analytics-dispatcher'
import { isOurOutermostWindow } from '../bridge/page/main-window'
import { isPhoneApp } from '../bridge/page/phone-app'
import { call } from '../bridge/remote-function'
import type { PropertyQuery } from '../bridge/widget-calls'
import { succeeded } from '../client/api-result'
import { orvix } from '../client/orvix'
import type { ContainerRecord } from '../client/records/container'
import type { ProductModifier, ProductOptionRecord, ProductRecord } from '../client/records/product'
import { cartStore } from '../models/cart-store'
import { FavoriteButton } from '../pieces/favorite-button'
import { FixedAriaLabelButton } from '../pieces/fixed-aria-label-button'
import { ProductImage } from '../pieces/product-image'
import { Skeleton } from '../pieces/skeleton'
import { SpinnerIcon } from '../pieces/spinner'
import { inBackground } from '../tools/in-background'
import { LatestOnly } from '../tools/latest-only'
import { sameId } from '../tools/same-id'
import { ElementHost } from '../view/element-host'
import { ContainerView } from './containers/container-view'
import { DiscountInfo } from './discount-info'
import { getBadgeAndStaffPick } from './get-badge-and-staff-pick'
import { OptionBadge } from './option-badge'
import { OptionChoice } from './option-choice'
import { ProductDetails } from './product-details'
import { ProductRating } from './product-rating'
import { toggleFavorite } from './toggle-favorite'

interface ProductViewProps {
  product: ProductRecord
  /**
   * Counts as true when left out. With false the request still goes out, and passes the false on
   * to the backend.
   */
  showRelatedProducts?: boolean
  showRatings?: boolean
  /** Buttons to share the product. The phone app has none, so it doesn't load their code. */
  shareBar?: ComponentChildren
  /** The merchant's page that shows products. Links to related products lead there. */
  storeUrl?: string
  /** Called when the shopper taps a property, like "Piedmont", to see other products that have it. */
  onPropertyClick?(query: PropertyQuery): void
  showCheckAvailabilityButton?: boolean
  onCheckAvailabilityButtonClick?(product: ProductRecord): void
  /** Whether shoppers can ask for a message when a sold-out product is back. */
  showSubscribeToBackToStock?: boolean
  /**
   * Called after a tap on an option, not for the option that a new product or a newer record
   * starts with.
   */
  onCurrentOptionChanged?(option: ProductOptionRecord): void
  /** Shows the button "View Offers" in place of the add-ons, the quantity and the cart's buttons. */
  offerMode?: boolean
}

/**
 * Needs no product, so it can stand in for the page until a record is there.
 */
export function ProductSkeleton() {
  return (
    <div class="product-waiting">
      <Skeleton picture lines={['70%', '40%', '100%']} />
    </div>
  )
}

/** Everything about a product: picture, options, price, description, reviews and related products. */
export class ProductView extends Component<ProductViewProps> {
  /**
   * Set in componentWillMount, so it exists by the first render. A new record replaces the whole
   * object, so callbacks must read this field when they run and not hold on to an earlier value.
   */
  private optionChoice!: OptionChoice
  private relatedProducts?: ContainerRecord
  /**
   * True while a request is pending. It draws the spinner and keeps updateProduct from starting a
   * second request.
   */
  private isLoadingRelated = false
  private readonly latestRelatedRequest = new LatestOnly()
  /** Height of a merchant's fixed header in px. The site gives it as its `scroll-padding-top`. */
  private readonly headerHeight =
    parseFloat(getComputedStyle(document.documentElement).scrollPaddingTop) || 0

  override componentWillMount() {
    this.showProduct(this.props)
  }

  /**
   * Chooses an option of the new product before the page is drawn: without an option there would be no price,
   * and everything below it would move up for a moment.
   */
  override componentWillReceiveProps(next: ProductViewProps) {
    const before = this.optionChoice.product
    // With the same record there is nothing to take over. Going on would replace the OptionChoice
    // without need, and would repeat a request for related products that had brought none.
    if (next.product === before) return
    if (sameId(next.product.id, before.id)) this.updateProduct(next, before.option)
    else this.showProduct(next)
  }

  /**
   * Without this, an answer that arrives after the page is gone would still be written into its
   * fields.
   */
  override componentWillUnmount() {
    this.latestRelatedRequest.ignorePending()
  }

  /**
   * The order matters: scrollAndLoadRelated reads the merchant from `optionChoice` at once, so
   * that must already belong to the new product. The tracker is told here and not in
   * updateProduct, so a refreshed record isn't reported as another page.
   */
  private showProduct(props: ProductViewProps) {
    const { product } = props
    this.optionChoice = new OptionChoice(product)
    tracker().productPage(product.id, product.name ?? '')
    void this.scrollAndLoadRelated(props)
  }

  /** Takes over a newer record of the same product. The shopper's choice stays. */
  private updateProduct(props: ProductViewProps, chosen?: ProductOptionRecord) {
    this.optionChoice = new OptionChoice(props.product, chosen)
    // The earlier record may have had no merchant, or its request may have failed, so a newer
    // record is another chance. Otherwise nothing starts, and a refresh doesn't scroll the page
    // away from what the shopper is reading.
    if (!this.relatedProducts && !this.isLoadingRelated) void this.scrollAndLoadRelated(props)
  }

  /**
   * Runs without a pause up to the `await`, so the old related products are gone and the loading
   * flag is set before the caller goes on to draw.
   */
  private async scrollAndLoadRelated({ product, showRelatedProducts = true }: ProductViewProps) {
    const { merchantId } = this.optionChoice
    // Started before the check for a merchant, so that a product without one also makes the
    // previous product's pending answer obsolete.
    const isLatest = this.latestRelatedRequest.start()
    this.relatedProducts = undefined
    this.isLoadingRelated = Boolean(merchantId)
    // Without a merchant there is neither a scroll nor a request, and the flag is already false,
    // so no spinner stays behind.
    if (!merchantId) return
    // The shopper may have tapped a product far down, so the merchant's page scrolls to the top of our frame.
    inBackground(call('StroeFront_scrollToTop', undefined, isOurOutermostWindow()))
    // A failed request becomes undefined here, and the page just goes without related products.
    const answer = await orvix()
      .products.getProductContainer(product.id, merchantId, {
        show_related_products: showRelatedProducts,
        render_merchant_defined_section: true,
      })
      .catch(() => undefined)
    // An obsolete answer leaves the flag alone too: it may belong to a newer request by now, whose
    // spinner must stay.
    if (!isLatest()) return
    this.isLoadingRelated = false
    if (succeeded(answer)) this.relatedProducts = answer?.data
  }

  private chooseOption(option: ProductOptionRecord) {
    this.optionChoice.setCurrentOption(option)
    this.props.onCurrentOptionChanged?.(option)
  }

  /**
   * Draws from two sources: the list of options and the modifiers come from `optionChoice`, the
   * selected option from the record itself. They fit together because a new record gets its
   * OptionChoice before this runs.
   */
  render(props: ProductViewProps) {
    const { product, showRatings, shareBar, storeUrl, onPropertyClick, offerMode } = props
    const { badge, isStaffPick, staffNotes } = getBadgeAndStaffPick(product)
    const { option } = product
    // If false, the price is hidden as well, and one line of text replaces the whole buy section.
    const isForSale = cartStore().isForSale(product)
    const hasChoice = this.optionChoice.options.length > 1
    // Built once and placed in one of two spots. With 1 option `hasChoice` is false and the sizes
    // stand among the facts beside the picture; with 2 they come after the picture.
    const sizes = (
      <div class="product-sizes">
        <ElementHost
          name="pm-elements.product-options-container"
          inputs={{
            options: this.optionChoice.options,
            selectedOption: option,
            optionSelectedCallback: (chosen: ProductOptionRecord) => this.chooseOption(chosen),
          }}
        />
      </div>
    )
    return (
      <article class="product-view pm-in-order">
        <div class="product-start">
          <div class="product-facts">
            <div class="product-title">
              <h1>{product.name}</h1>
              {showRatings && (
                <p class="product-rating">
                  <span class="pm-unseen">Product Rating</span>
                  <ProductRating product={product} />
                </p>
              )}
            </div>
            {!hasChoice && sizes}
            {isForSale && !offerMode && (
              <div class="product-price">
                <ElementHost
                  name="pm-elements.product-price-discount"
                  inputs={{
                    option,
                    selectedProductModifiers: this.optionChoice.getSelectedModifiers(),
                  }}
                />
              </div>
            )}
          </div>
          <div class="product-picture">
            <div style={{ top: `${16 + this.headerHeight}px` }}>
              <div class="pm-stage">
                <ProductImage product={product} size="large" preloadSize="medium" />
                <div class="marks-left">
                  {badge && <OptionBadge badge={badge} customStyle={badge.badge_style} />}
                  <ElementHost name="pm-elements.product-badges" inputs={{ product }} />
                </div>
                <div class="marks-right">
                  <FavoriteButton product={product} onToggle={() => toggleFavorite(product)} />
                  {isStaffPick && (
                    <span class="staff-pick" title="Staff pick" role="img" aria-label="Staff pick">
                      <i class={`fa ${staffNotes ? 'fa-bookmark-full' : 'fa-bookmark'}`} />
                    </span>
                  )}
                  <ElementHost name="pm-elements.product-badge-icons" inputs={{ product }} />
                </div>
              </div>
              <p class="pm-note">*Actual product may differ from image.</p>
            </div>
          </div>
        </div>
        {/* A choice of sizes needs more width than there is beside the picture on a phone. */}
        {hasChoice && sizes}
        {isForSale ? this.renderBuySection() : <p class="product-buy">Sold only in the store.</p>}
        {staffNotes && (
          <blockquote class="staff-notes">
            <h3 class="pm-primary-color">
              <i class="fa fa-bookmark-full fa-small" /> Staff Pick Notes:
            </h3>
            <p>{staffNotes}</p>
          </blockquote>
        )}
        <ProductDetails product={product} shareBar={shareBar} onPropertyClick={onPropertyClick} />
        {showRatings && (
          <div class="product-reviews">
            <ElementHost name="pm-elements.customer-reviews-main" inputs={{ product }} />
          </div>
        )}
        {this.isLoadingRelated && <SpinnerIcon />}
        {this.relatedProducts && (
          <ContainerView container={this.relatedProducts} storeUrl={storeUrl} />
        )}
      </article>
    )
  }

  /**
   * Used only for a product that is for sale. Offer mode swaps just the cart controls for one
   * button; the discount, the offers and the question about other locations follow in both modes,
   * each under its own condition.
   */
  private renderBuySection() {
    const { product, offerMode, showCheckAvailabilityButton, onCheckAvailabilityButtonClick } =
      this.props
    const { option } = product
    return (
      <div class="product-buy pm-in-order">
        <h2 class="pm-unseen">Buy</h2>
        {offerMode ? (
          <FixedAriaLabelButton
            fixedAriaLabel="add-to-cart"
            class="pm-btn"
            icon={cartStore().isInCart(product) ? 'fa-check-circle' : 'fa-shopping-cart'}
            isBusy={cartStore().isBusyWith(product)}
            onClick={() => this.optionChoice.increaseQuantity(1)}
          >
            View Offers
          </FixedAriaLabelButton>
        ) : (
          this.renderCartControls()
        )}
        {this.optionChoice.merchantId && option && (
          <DiscountInfo
            merchantId={this.optionChoice.merchantId}
            product={product}
            option={option}
          />
        )}
        {!isPhoneApp() && (
          <ElementHost
            name="pm-elements.offer-type-offers-container"
            inputs={{ product, optionId: option?.option_id }}
          />
        )}
        {showCheckAvailabilityButton && (
          <button
            type="button"
            class="pm-note other-locations"
            onClick={() => onCheckAvailabilityButtonClick?.(product)}
          >
            <i class="fa fa-info-circle fa-small" /> Looking for availability in other locations?{' '}
            <strong>CLICK HERE</strong>
          </button>
        )}
      </div>
    )
  }

  /**
   * Ends in one of three ways: a message if no merchant has the product, the form for a
   * notification, or the cart's buttons. The form takes the place of the buttons, so a sold-out
   * product keeps them in the phone app or where subscribing is off.
   */
  private renderCartControls() {
    const { product, showSubscribeToBackToStock } = this.props
    const { option } = product
    if (!product.merchants?.length)
      return <p role="status">Sorry there is no {product.name} available right now</p>
    const isSoldOut = cartStore().isOutOfStock(product)
    const canSubscribe = showSubscribeToBackToStock && isSoldOut && !isPhoneApp()
    // An option without this text gets no note. The check doesn't depend on the stock, so the note
    // can also stand above the form for a notification.
    const specialOrderTime = option?.preorder_details?.available_text
    return (
      <>
        <ElementHost
          id="product-modifiers-selector"
          name="pm-elements.product-modifiers-selector"
          inputs={{ product, selectedModifiers: this.optionChoice.getSelectedModifiers() }}
          events={{
            modifierSelectedCallback: (modifiers: ProductModifier[]) =>
              this.optionChoice.setProductModifier(modifiers),
          }}
        />
        {specialOrderTime && (
          <p class="pm-note">
            Note: Available for special order now! This item will be ready for fulfillment in{' '}
            {specialOrderTime}
          </p>
        )}
        {canSubscribe ? (
          <ElementHost
            id="product-availability-notification"
            name="pm-elements.product-availability-notification"
            inputs={{ product }}
          />
        ) : (
          <ElementHost
            id="product-cart-actions"
            name="pm-elements.product-cart-actions"
            inputs={{ product, styleGuide: 'product-page' }}
          />
        )}
      </>
    )
  }
}
