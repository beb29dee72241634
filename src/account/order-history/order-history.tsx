import { Component } from 'preact'
import { ListEnd } from '../../pieces/list-end'
import { NotLoaded } from '../../pieces/not-loaded'
import { PlaceholderPage } from '../../pieces/placeholder-page'
import { Skeleton } from '../../pieces/skeleton'
import { reloadAfterReopening } from '../../tools/reopenings'
import { OrderCard } from './order-card'
import { PastOrders } from './past-orders'

interface OrderHistoryProps {
  merchantId: string
  /** Leaves the orders for the store's products: a shopper who has not bought anything yet tapped “Shop!”. */
  onGoShopping(): void
  onGoToLogin(): void
}

/**
 * The shopper's past orders at one store, with a button to buy the products again. Each store needs its own
 * `key`, because the orders are loaded only for the first `merchantId`.
 */
export class OrderHistory extends Component<OrderHistoryProps> {
  private readonly pastOrders = new PastOrders(this.props.merchantId)
  private readonly reloadIfReopened = reloadAfterReopening(this.pastOrders.reload)
  private stopWatchingSignIns = () => {}

  override componentDidMount() {
    this.stopWatchingSignIns = this.pastOrders.loadNowAndAfterSignIns()
  }

  override componentWillUnmount() {
    this.stopWatchingSignIns()
  }

  override componentDidUpdate() {
    if (!this.pastOrders.isLoading) this.reloadIfReopened()
  }

  render({ onGoShopping, onGoToLogin }: OrderHistoryProps) {
    const { orders, isSignedOut, failure, load, ordersNewestFirst } = this.pastOrders
    if (isSignedOut)
      return (
        <PlaceholderPage
          icon="fa-frown"
          title="You Must Log In First"
          buttonText="Log In"
          onButtonClick={onGoToLogin}
        />
      )
    if (orders?.hasResults())
      return (
        <div class="pm-stack">
          {ordersNewestFirst.map(order => (
            <OrderCard key={order.id} order={order} />
          ))}
          <ListEnd list={orders} />
        </div>
      )
    if (failure)
      return <NotLoaded title="Your orders didn’t load" reason={failure} onRetry={load} />
    if (orders)
      return (
        <PlaceholderPage
          icon="fa-frown"
          title="You didn't purchase anything yet"
          buttonText="Shop!"
          onButtonClick={onGoShopping}
        />
      )
    return (
      <div class="pm-stack">
        <div class="pm-card order-card orders-waiting">
          <Skeleton lines={['60%', '30%', '75%']} />
          <Skeleton picture lines={['100%', '60%']} />
        </div>
      </div>
    )
  }
}
