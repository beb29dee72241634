import { Component } from 'preact'
import { formatMoney } from '../../tools/money'
import { copyFilledFields } from '../../tools/remove-nulls'
import { sameContent } from '../../tools/same-content'
import { backendApi } from '../services/backend-api'
import type { ProductOfferOption } from './best-store-offer'

interface StartingPriceProps {
  productId: string
  /** The sizes that the page sells. */
  productOptions?: readonly ProductOfferOption[]
}

/** The lowest price of the sizes that the page sells, for shoppers whose address isn't known yet. */
export class ProductStartingPrice extends Component<StartingPriceProps> {
  private minPrice?: number

  override async componentDidMount() {
    const { getPriceEstimation } = backendApi
    const estimates = await getPriceEstimation(this.props.productId).catch(() => undefined)
    const { productOptions } = this.props
    // As an HTML attribute, `productOptions` is a text and not a list. All sizes count then.
    const wantedSizes = Array.isArray(productOptions)
      ? productOptions.flatMap(({ query }) => query)
      : []
    const sizes = wantedSizes.map(copyFilledFields)
    const isWanted = (size?: object) =>
      !sizes.length || sizes.some(wanted => sameContent(wanted, copyFilledFields(size)))
    const prices = (Array.isArray(estimates) ? estimates : [])
      .filter(({ option }) => isWanted(option?.size))
      .map(({ min_price }) => Number(min_price))
      .filter(price => price > 0)
    if (prices.length) this.minPrice = Math.min(...prices)
  }

  render() {
    if (this.minPrice === undefined) return null
    return (
      <p class="estimated-cost" translate={false}>
        Starting At: <b>{formatMoney(this.minPrice)}</b>
      </p>
    )
  }
}
