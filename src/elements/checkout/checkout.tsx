import { Component } from 'preact'
import { NotLoaded } from '../../pieces/not-loaded'
import { Skeleton } from '../../pieces/skeleton'
import { SmallPrint } from '../../pieces/small-print'
import { refresh } from '../../view/refresh'
import { CheckoutSteps } from './checkout-steps'
import { type CheckoutTarget, checkoutStoreFor } from './checkout-store'
import { CheckoutSum } from './checkout-sum'
import { ItemCard } from './item-card'
import { OrderReceived } from './order-received'

/** The checkout of one item. Pages can add the element first and set the item later, or change the item. */
export function Checkout({ merchantId, context, contextId }: CheckoutTarget) {
  if (!merchantId) return <Skeleton lines={['40%', '85%', '60%']} />
  const target = { merchantId, context, contextId }
  return <OneCheckout key={JSON.stringify(target)} {...target} />
}

class OneCheckout extends Component<CheckoutTarget> {
  private readonly store = checkoutStoreFor(this.props)

  override componentDidMount() {
    if (!this.store.sale) void this.store.load()
    // Renders again when another tab has stored something: it may have ordered the same item.
    addEventListener('storage', refresh)
  }

  override componentWillUnmount() {
    removeEventListener('storage', refresh)
  }

  override componentDidUpdate() {
    this.store.updatePurchase()
  }

  render({ merchantId = '' }: CheckoutTarget) {
    const { store } = this
    const { sale, purchase, customer, failure } = store
    if (purchase?.order)
      return (
        <OrderReceived
          number={purchase.order.number ?? purchase.order.id}
          email={customer?.email}
          warning={purchase.problem}
        />
      )
    if (failure === 'missing') return <p class="checkout-error">{store.missingText}</p>
    if (failure)
      return (
        <NotLoaded
          title="This didn’t load"
          reason="Your connection may be weak."
          onRetry={store.load}
        />
      )
    // Shows why the item can't be bought, for example because it is sold out. Not while an order waits for
    // its answer: that order may have bought the last tickets.
    if (sale?.closedText && purchase?.state === 'ready') {
      const [before, name, after] = sale.closedText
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
        <ItemCard store={store} />
        <CheckoutSteps store={store} />
        <div class="checkout-sum">
          <CheckoutSum store={store}>
            <SmallPrint merchantId={merchantId} />
          </CheckoutSum>
        </div>
      </div>
    )
  }
}
