import { Component } from 'preact'
import { failureText } from '../client/failure-text'
import { orvix } from '../client/orvix'
import type {
  ProductOptionRecord,
  ProductRecord,
  QuantityDiscounts,
} from '../client/records/product'
import { cartStore } from '../models/cart-store'
import { Skeleton } from '../pieces/skeleton'
import { LatestOnly } from '../tools/latest-only'
import { formatMoney } from '../tools/money'

interface DiscountInfoProps {
  /** The id of the store that sells the product. */
  merchantId: string
  product: ProductRecord
  option: ProductOptionRecord
}

/** The discounts for buying several bottles at once: "Buy 6 and save $12.00". */
export class DiscountInfo extends Component<DiscountInfoProps> {
  private readonly latestRequest = new LatestOnly()
  /** The store and the product whose discounts were requested last. */
  private requestedKey?: string
  private isLoading = true
  private discounts?: QuantityDiscounts

  override componentDidMount() {
    void this.load()
  }

  override componentDidUpdate() {
    void this.load()
  }

  private async load() {
    const { merchantId, product } = this.props
    const key = `${merchantId} ${product.id}`
    if (key === this.requestedKey) return
    this.requestedKey = key
    this.discounts = undefined
    this.isLoading = true
    const isLatest = this.latestRequest.start()
    try {
      const { data } = await orvix().merchants.discountInfo(merchantId, product.id)
      if (isLatest()) this.discounts = data
    } catch (failure) {
      console.error("Can't load product discount info", failureText(failure))
    }
    if (isLatest()) this.isLoading = false
  }

  private addToCart(quantity: number) {
    const { product, option } = this.props
    product.option = option
    cartStore().addToCart(product, quantity)
  }

  render({ product, option }: DiscountInfoProps) {
    // This placeholder is invisible. For up to 2 s, the style sheet hides the parts of the page that follow it,
    // so that the shopper doesn't see them move down when discounts appear.
    if (this.isLoading) return <Skeleton lines={[]} />
    const optionDiscounts = this.discounts?.[product.id]?.[option.option_id] ?? []
    // Discounts for more bottles than the store has in stock aren't offered.
    const offers = optionDiscounts.filter(({ quantity }) => !(quantity > Number(option.quantity)))
    if (!offers.length) return null
    return (
      <div class="special-offers">
        <h3 class="pm-primary-color">
          <i class="fa fa-tag fa-small" /> Special Offers
        </h3>
        {offers.map(({ quantity, discount_amount }) => (
          <p key={quantity} translate={false}>
            <button type="button" class="pm-clear-button" onClick={() => this.addToCart(quantity)}>
              Buy {quantity}
            </button>{' '}
            and save {formatMoney(discount_amount)}
          </p>
        ))}
      </div>
    )
  }
}
