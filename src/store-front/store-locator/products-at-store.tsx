/*
 * Shows the products of one opened store as a list and lets the shopper pay, with the shared
 * single-store cart told of the store on mounting and asked for its state at each drawing.
 */
import { Component } from 'preact'
import type { StoreProductsProps } from '../../stores/locator/store-picker'
import { ProductsBrowser } from '../browser/products-browser'
import { singleStoreCart } from './single-store-cart'

/** The products that the shopper is looking for and that this store has, with a button to check out. */
export class ProductsAtStore extends Component<StoreProductsProps> {
  /**
   * Opening a store can assign an empty cart to it, a side effect that has to stay out of
   * `render`.
   */
  override componentDidMount() {
    singleStoreCart().onStoreOpened(this.props.store.id)
  }

  /**
   * Bottles of another store in the cart leave the button disabled.
   */
  render({ store }: StoreProductsProps) {
    const ids = store.available_products?.map(({ id }) => id)
    return (
      <>
        <ProductsBrowser merchantId={store.id} queryParams={{ ids }} itemStyle="list" />
        <div class="merchant-card-checkout">
          <button
            type="button"
            class="button-pellmora-alt"
            disabled={!singleStoreCart().hasBottlesOf(store.id)}
            onClick={() => singleStoreCart().goToCheckout()}
          >
            <i class="fa fa-credit-card" /> Proceed To Checkout
          </button>
        </div>
      </>
    )
  }
}
