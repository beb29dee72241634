import { Component } from 'preact'
import type { OfferRecord } from '../../client/records/product'
import { Skeleton } from '../../pieces/skeleton'
import { LatestOnly } from '../../tools/latest-only'
import { sameContent } from '../../tools/same-content'
import { Markup } from '../../view/markup'
import { backendApi } from '../services/backend-api'
import { AddressWithChangeButton } from './address-with-change-button'
import { type ProductInput, ProductModelCache } from './product-model-cache'

interface DeliveryPricesProps {
  productId?: string
  optionId?: string
  merchantId?: string
  address?: string
}

/**
 * Lists the ways in which a store can bring a product to an address, like delivery or shipping, with their
 * prices. Shows nothing if the store can't deliver to this address.
 */
export class DeliveryPrices extends Component<DeliveryPricesProps> {
  private readonly latestRequest = new LatestOnly()
  private lastRequest?: DeliveryPricesProps
  private isLoading = true
  /** The old prices stay on the screen until the new ones have loaded, so that the page keeps its height. */
  private offers?: OfferRecord[]

  override componentDidMount() {
    this.load()
  }

  override componentDidUpdate() {
    this.load()
  }

  private async load() {
    const { productId = '', optionId = '', merchantId = '', address } = this.props
    const request = { productId, optionId, merchantId, address }
    if (sameContent(request, this.lastRequest)) return
    this.lastRequest = request
    const isLatest = this.latestRequest.start()
    if (!productId || !merchantId) return
    this.isLoading = true
    const offers = await backendApi
      .offers(address, productId, optionId, merchantId)
      .catch(() => undefined)
    if (!isLatest()) return
    this.isLoading = false
    this.offers = offers ?? []
  }

  render({ productId, merchantId }: DeliveryPricesProps) {
    if (!productId || !merchantId) return null
    if (!this.offers) return <Skeleton lines={['90%', '90%']} />
    if (!this.offers.length) return null
    return (
      <dl class="offers" aria-busy={this.isLoading}>
        {this.offers.map(({ type_html, description_html, price_html }) => (
          <div>
            <dt>
              <Markup text={type_html} />
            </dt>
            <dd>
              <Markup text={description_html} />
            </dd>
            <dd>
              <Markup text={price_html} />
            </dd>
          </div>
        ))}
      </dl>
    )
  }
}

interface DeliveryPricesWithAddressProps {
  product?: ProductInput
  optionId?: string
  /** Where the dialog to change the address opens: a value of `ModalLocation`. */
  modalLocation?: number | string
}

/**
 * The delivery prices for the shopper's address, and a button to change this address. The prices are those of
 * the first store in the product's record.
 */
export class DeliveryPricesWithAddress extends Component<DeliveryPricesWithAddressProps> {
  private readonly modelCache = new ProductModelCache()
  private address?: string

  render({ product, optionId, modalLocation }: DeliveryPricesWithAddressProps) {
    const model = this.modelCache.getModel(product)
    return (
      <div class="offers-by-address pm-in-order">
        {this.address && model?.id && (
          <DeliveryPrices
            productId={model.id}
            optionId={optionId ?? model.option?.option_id}
            merchantId={model.merchants?.[0]?.merchant_id}
            address={this.address}
          />
        )}
        <AddressWithChangeButton
          modalLocation={modalLocation}
          addressChanged={address => {
            this.address = typeof address === 'string' ? address : address.formatted_address
          }}
        />
      </div>
    )
  }
}
