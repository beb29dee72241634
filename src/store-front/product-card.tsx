/*
 * Loads one product and shows it in the card of its controller. Mounting starts the load, and the
 * result goes into plain fields from which render chooses the failure, the skeleton or the
 * product. A successful load also names the store in the controller's header and reports the view
 * to analytics. LatestOnly keeps an outdated product from doing any of this.
 */
import { Component } from 'preact'
import { tracker } from '../bridge/analytics/analytics-dispatcher'
import { widgetAnalytics } from '../bridge/analytics/widget-analytics'
import { failureText } from '../client/failure-text'
import type { ProductRecord } from '../client/records/product'
import { ProductSkeleton, ProductView } from '../products/product-view'
import { inBackground } from '../tools/in-background'
import { LatestOnly } from '../tools/latest-only'
import type { PublicText } from '../tools/public-text'
import { loadProductOfAnyStore, loadProductOfStore, PRODUCT_GONE_TEXT } from './load-product'
import type { ProductCardWidgetController } from './product-card-widget-controller'
import { ProductNotLoaded } from './product-not-loaded'

interface ProductCardProps {
  controller: ProductCardWidgetController
  /** Undefined if the shopper hasn't chosen a store. */
  merchant_id?: string
  product_id: string
}

export class ProductCard extends Component<ProductCardProps> {
  /**
   * Shared by first load, retry and unmount: each of them makes earlier requests outdated.
   */
  private readonly latestRequest = new LatestOnly()
  private product?: ProductRecord
  private failure?: string

  override componentWillMount() {
    void this.load()
  }

  /** Scrolls to the top, because the shopper may have tapped a related product far down in the card. */
  override componentDidMount() {
    document.documentElement.scrollTop = 0
  }

  override componentWillUnmount() {
    // A product that arrives later is then dropped in load. Otherwise it could overwrite the store
    // name that the next card has set.
    this.latestRequest.ignorePending()
  }

  private readonly load = async () => {
    const { controller, merchant_id, product_id } = this.props
    const isLatest = this.latestRequest.start()
    // On a retry this brings back the skeleton, because render checks the failure first.
    this.failure = undefined
    try {
      const product = await (merchant_id
        ? loadProductOfStore(merchant_id, product_id)
        : loadProductOfAnyStore(product_id))
      // Has to come before any change below, since merchantName belongs to the controller and
      // outlives this card.
      if (!isLatest()) return
      // No product without an error means that the store doesn't have it. The exact text matters:
      // ProductNotLoaded compares it to choose its title.
      if (!product) {
        this.failure = PRODUCT_GONE_TEXT
        return
      }
      this.product = product
      // The header names the first merchant of the loaded record, which also works if the shopper
      // hasn't chosen a store.
      controller.merchantName = product.merchants?.[0]?.merchant_name
      const { id, name = '' } = product
      widgetAnalytics.trackEvent('showProduct', name)
      tracker().trackView(`Product ${name}` as PublicText, `product/${id}` as PublicText)
    } catch (failure) {
      this.failure = failureText(failure)
    }
  }

  /**
   * Related products and ratings show unless their parameters turn them off, as a missing value
   * counts as true. Property links disappear only for an explicit false.
   */
  render({ controller }: ProductCardProps) {
    const { product, failure } = this
    if (failure) return <ProductNotLoaded reason={failure} onRetry={this.load} />
    if (!product) return <ProductSkeleton />
    return (
      <ProductView
        product={product}
        showRelatedProducts={controller.getWidgetParam('show_related_products') ?? true}
        showRatings={controller.getWidgetParam('show_ratings') ?? true}
        offerMode={controller.getWidgetParam('offer_mode')}
        onPropertyClick={
          controller.getWidgetParam('show_property_links') === false
            ? undefined
            : property => inBackground(controller.makeCall('propertyClick', property))
        }
      />
    )
  }
}
