/*
 * Shows a product's page in two steps: first the record that the navigation service remembers,
 * then the full one from the store. Mounting does both, and a retry repeats only the second. After
 * a successful load the record is remembered for the next visit, the view is reported and the
 * document gets its title and description. If loading fails, a remembered record stays visible
 * under an alert; without one, the failure takes the place of the product.
 */
import { Component } from 'preact'
import { tracker } from '../bridge/analytics/analytics-dispatcher'
import { widgetAnalytics } from '../bridge/analytics/widget-analytics'
import { setPageDescription, setPageTitle } from '../bridge/page/document-head'
import { failureText } from '../client/failure-text'
import type { ProductOptionRecord, ProductRecord } from '../client/records/product'
import { ShareBar } from '../common/share-bar'
import { Alert } from '../pieces/alert'
import { ProductSkeleton, ProductView } from '../products/product-view'
import { LatestOnly } from '../tools/latest-only'
import type { PublicText } from '../tools/public-text'
import { deepCopy } from '../tools/same-content'
import { sameId } from '../tools/same-id'
import { stripMarkup } from '../tools/strip-markup'
import { toText } from '../tools/to-text'
import { loadProductOfStore, PRODUCT_GONE_TEXT } from './load-product'
import { readBreadcrumbs } from './navigation'
import { ProductNotLoaded } from './product-not-loaded'
import { StoreFrontHeader } from './store-front-header'
import type { StoreFrontWidgetController } from './store-front-widget-controller'

interface ProductPageProps {
  controller: StoreFrontWidgetController
  merchant_id: string
  product_id: string
  /**
   * The chosen option, such as a bottle size. It comes from the URL, and onOptionChanged writes it
   * back there.
   */
  option_id?: string
  /** The breadcrumbs, as JSON. */
  nav_path?: string
}

/** A product's page. Until the full record has loaded, it shows the record from the list of products. */
export class ProductPage extends Component<ProductPageProps> {
  /**
   * Read once for each instance, so a later change of the option in the URL leaves the breadcrumbs
   * as they are.
   */
  private readonly breadcrumbs = readBreadcrumbs(this.props.nav_path)
  private readonly latestRequest = new LatestOnly()
  private product?: ProductRecord
  private failure?: string

  override componentWillMount() {
    const { controller, product_id, option_id } = this.props
    // A copy, because the loop below writes into the options. Without it, the choice made in this
    // URL would stay in the remembered record.
    this.product = deepCopy(controller.navigation.findLoadedProduct(product_id)) as
      | ProductRecord
      | undefined
    const options = this.product?.merchants?.[0]?.product_options ?? []
    // Exactly the option from the URL becomes the default: with options 750 and 1500 and option_id
    // 750, the flags are true and false. Without an option_id the record keeps its own default.
    if (option_id)
      for (const option of options) option.default_option = sameId(option.option_id, option_id)
    // Runs even if a record is already shown, since its price and stock may be out of date.
    void this.load()
  }

  override componentWillUnmount() {
    // Keeps a late answer from setting the title and description of a page that the shopper has
    // left.
    this.latestRequest.ignorePending()
  }

  private readonly load = async () => {
    const { controller, merchant_id, product_id, option_id } = this.props
    const isLatest = this.latestRequest.start()
    // Removes the alert or the failure page while a retry runs. A product that is already shown
    // stays.
    this.failure = undefined
    try {
      const product = await loadProductOfStore(merchant_id, product_id, option_id)
      if (!isLatest()) return
      // Also set if the store has no such product: the remembered record then disappears, and
      // render shows the failure alone. After an error this line isn't reached, so the old record
      // stays.
      this.product = product
      if (!product) {
        this.failure = PRODUCT_GONE_TEXT
        return
      }
      // Replaces the remembered record, so the next visit starts with the full one.
      controller.navigation.rememberProduct(product)
      const name = toText(product.name) as PublicText
      // Markup is removed, because search engines would show it as text.
      const description = stripMarkup(product.description)
      // The route's parameters can hold what the shopper has searched.
      const [route = ''] = location.hash.split('?')
      // The part after the question mark is cut off: from #/widget/7/product/12?style=list, the
      // tracked path is /#/widget/7/product/12.
      tracker().trackView(
        `Product: ${name}` as PublicText,
        `/${route}` as PublicText,
        location.origin,
      )
      tracker().trackEvent('engagement', 'view_item', name)
      widgetAnalytics.trackEvent('showProduct', name)
      setPageTitle(name)
      // A description of up to 10 characters, or none, leaves the document's description
      // unchanged.
      if (description.length > 10) setPageDescription(description)
    } catch (failure) {
      // A failure of an outdated request must not put an alert over a newer result.
      if (!isLatest()) return
      console.error("Can't load product:", failure)
      this.failure = failureText(failure)
    }
  }

  /** Puts the chosen option into the URL, without a new entry in the browser's history. */
  private readonly onOptionChanged = ({ option_id }: ProductOptionRecord) => {
    // Only the URL changes. Loading starts on mount and on retry, so choosing an option sends no
    // new request from here.
    this.props.controller.router.updateParams({ option_id: String(option_id) })
  }

  render({ controller, merchant_id }: ProductPageProps) {
    // Four states follow from these two: a product alone, a product with an alert above it, a
    // failure alone, and the skeleton if there is neither.
    const { product, failure } = this
    // Without this address there is no share bar, because its links are built on it.
    const storeUrl = controller.getWidgetParam('store_front_url')
    return (
      <div id="containers-container" class="has-breadcrumbs">
        <StoreFrontHeader
          controller={controller}
          merchantId={merchant_id}
          breadcrumbs={this.breadcrumbs}
          lastBreadcrumb={product?.name ?? ''}
          showExploreAll
        />
        {product && failure && (
          <Alert>
            {failure} You see the bottle as it was in the list: its price and stock may have
            changed.{' '}
            <button type="button" class="pm-clear-button" onClick={this.load}>
              Try again
            </button>
          </Alert>
        )}
        {product && (
          <ProductView
            product={product}
            showRatings
            shareBar={storeUrl && <ShareBar baseUrl={storeUrl} type="product" id={product.id} />}
            storeUrl={storeUrl}
            showCheckAvailabilityButton={controller.getWidgetParam(
              'show_check_availability_button',
            )}
            onCheckAvailabilityButtonClick={shown =>
              controller.checkAvailabilityInOtherLocations(shown)
            }
            showSubscribeToBackToStock={controller.getWidgetParam(
              'show_subscribe_to_back_to_stock',
            )}
            onPropertyClick={property => controller.propertyClicked(property)}
            onCurrentOptionChanged={this.onOptionChanged}
          />
        )}
        {!product && failure && <ProductNotLoaded reason={failure} onRetry={this.load} />}
        {!product && !failure && <ProductSkeleton />}
      </div>
    )
  }
}
