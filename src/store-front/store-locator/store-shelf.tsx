/*
 * Draws one store's matching products above a checkout button, where the shared cart learns of the
 * store on mounting and decides at each drawing whether the button can be used.
 */
import { Component } from 'preact'
import type { StoreShelfProps } from '../../stores/locator/store-picker'
import { ProductsBrowser } from '../browser/products-browser'
import { storesCart } from './one-stores-cart'

/** What a store has of the bottles that she looks for, and the way to pay for them. */
export class StoreShelf extends Component<StoreShelfProps> {
  /**
   * Runs once per mount, so a different `store` given to the same instance isn't passed on to the
   * cart.
   */
  override componentDidMount() {
    storesCart().showStore(this.props.store.id)
  }

  render({ store }: StoreShelfProps) {
    // Without `available_products`, `ids` is undefined, not an empty list.
    const ids = store.available_products?.map(({ id }) => id)
    return (
      <>
        <ProductsBrowser merchantId={store.id} queryParams={{ ids }} itemStyle="list" />
        <div class="merchant-card-checkout">
          <button
            type="button"
            class="button-pellmora-alt"
            disabled={!storesCart().hasBottlesOf(store.id)}
            onClick={() => storesCart().goToCheckout()}
          >
            <i class="fa fa-credit-card" /> Proceed To Checkout
          </button>
        </div>
      </>
    )
  }
}
