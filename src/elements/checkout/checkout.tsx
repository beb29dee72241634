import { Component } from 'preact'
import { NotLoaded } from '../../pieces/not-loaded'
import { Skeleton } from '../../pieces/skeleton'
import { SmallPrint } from '../../pieces/small-print'
import { redraw } from '../../view/redraw'
import { waitForSiteKey } from '../services/wait-for-site-key'
import { BillAndBuyButton } from './bill-and-buy-button'
import { getCheckoutState, type ItemReference } from './checkout-state'
import { CheckoutSteps } from './checkout-steps'
import { ItemCard } from './item-card'
import { OrderReceived } from './order-received'

/** Shows a placeholder until the merchant's page has set the `merchantId` of this custom element. */
export function Checkout({ merchantId, context, contextId }: ItemReference) {
  if (!merchantId) return <Skeleton lines={['40%', '85%', '60%']} />
  const target = { merchantId, context, contextId }
  return <ItemCheckout key={JSON.stringify(target)} {...target} />
}

class ItemCheckout extends Component<ItemReference> {
  private readonly checkoutState = getCheckoutState(this.props)

  override componentDidMount() {
    if (!this.checkoutState.item) void this.checkoutState.load()
    // Renders again when another tab has stored something, because that tab may have ordered the same item.
    addEventListener('storage', redraw)
  }

  override componentWillUnmount() {
    removeEventListener('storage', redraw)
  }

  override componentDidUpdate() {
    this.checkoutState.updatePurchase()
  }

  render({ merchantId = '' }: ItemReference) {
    const { checkoutState } = this
    const { item, purchase, customer, orderNumber, isNotFound, loadFailure } = checkoutState
    if (orderNumber)
      return (
        <OrderReceived
          orderNumber={orderNumber}
          email={customer?.email}
          warning={purchase?.order && purchase.problem}
        />
      )
    if (isNotFound) return <p class="checkout-error">{checkoutState.notFoundText}</p>
    if (loadFailure)
      return (
        <NotLoaded title="This didn’t load" reason={loadFailure} onRetry={checkoutState.load} />
      )
    // Shows why the item can't be bought, for example because an event is sold out. Not while an order waits
    // for its answer: that order may have bought the last tickets.
    if (item?.whyUnavailable && purchase?.orderingState === 'ready') {
      const [before, name, after] = item.whyUnavailable
      return (
        <p class="checkout-error">
          {before}
          <b>{name}</b>
          {after}
        </p>
      )
    }
    return (
      <div class="checkout">
        <h2>CHECKOUT</h2>
        <ItemCard checkoutState={checkoutState} />
        <CheckoutSteps checkoutState={checkoutState} />
        <div class="checkout-sum">
          <BillAndBuyButton checkoutState={checkoutState}>
            <SmallPrint merchantId={merchantId} waitUntilReady={waitForSiteKey} />
          </BillAndBuyButton>
        </div>
      </div>
    )
  }
}
