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

/** Sells one thing. A page's script may say which a moment after the element, or another one later. */
export function Checkout({ merchantId, context, contextId }: CheckoutTarget) {
  if (!merchantId) return <Skeleton lines={['40%', '85%', '60%']} />
  const place = { merchantId, context, contextId }
  return <OneCheckout key={JSON.stringify(place)} {...place} />
}

class OneCheckout extends Component<CheckoutTarget> {
  private readonly store = checkoutStoreFor(this.props)

  override componentDidMount() {
    if (!this.store.sale) void this.store.load()
    // Another tab may have placed the same.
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
    // Whoever waits for an answer may have got the last ones.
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
