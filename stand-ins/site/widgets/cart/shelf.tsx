/*
 * Draws a shelf of bottles from several stores, with buttons that change the cart. Products are
 * fetched through a remote call to another frame and collected in plain fields, so `redraw` has to
 * be called after they change. Quantities and the subtotal are read from the cart copy at each
 * render and aren't stored here. Errors from loading and refusals from the cart share one text,
 * and the latest replaces the one before.
 */
import { Component } from 'preact'
import type { pageUtils } from '../../../../src/bridge/page/page-utils'
import { failureText } from '../../../../src/client/failure-text'
import { type ProductRecord, productOf } from '../../../../src/client/records/product'
import type { ProductSearchAnswer } from '../../../../src/client/records/search'
import type { CartStore } from '../../../../src/models/cart-store'
import { formatMoney } from '../../../../src/tools/money'
import { redraw } from '../../../../src/view/redraw'

interface ShelfProps {
  cart: CartStore
  productIdsByStore: Record<string, string[]>
  remoteFunctions: Pick<ReturnType<typeof pageUtils>['remote_function'], 'call' | 'register'>
}

/** Shows some bottles. `cart` is a copy, because the cart itself is in another frame. */
export class Shelf extends Component<ShelfProps> {
  products: ProductRecord[] = []
  errorText = ''

  override componentDidMount() {
    const { cart, productIdsByStore, remoteFunctions } = this.props
    // The loads aren't awaited and run side by side. Bottles appear in the order in which the
    // answers arrive, which may differ from the order of the stores.
    for (const [storeId, ids] of Object.entries(productIdsByStore)) this.loadProducts(storeId, ids)
    // A change of the cart means that an earlier refusal is out of date.
    cart.onCartChange(() => {
      this.errorText = ''
    })
    remoteFunctions.register('Cart_addToCart_Error', async ({ error }) => {
      this.errorText = error.message
      redraw()
    })
  }

  async loadProducts(merchant_id: string, ids: string[]) {
    const search = {
      method: 'GET',
      url: 'products/search.json',
      data: { merchant_id, ids },
    } as const
    try {
      const answer = await this.props.remoteFunctions.call('SDK_doJSON', search)
      // An answer with a result other than 0 is thrown, so that it takes the same way as a failed
      // call. The bottles of other stores stay on the shelf.
      if (answer.result !== 0) throw answer
      const { products = [] } = answer.data as ProductSearchAnswer
      for (const product of products.map(productOf)) {
        const option = product.merchants?.[0]?.product_options?.[0]
        // The first option of the first merchant stands for the product. Its id is the list key in
        // `render`, and its price is the one shown.
        this.products.push({ ...product, option })
      }
    } catch (failure) {
      this.errorText = failureText(failure)
    }
    redraw()
  }

  render() {
    const { cart } = this.props
    return (
      <>
        <ul class="shelf">
          {this.products.map(product => (
            <li key={product.option?.option_id}>
              <img src={product.images?.primary?.medium} alt="" />
              <b>{product.name}</b>
              <span class="soft">
                {formatMoney(product.option?.price)} at {product.merchants?.[0]?.merchant_name}
              </span>
              <QuantityButtons
                name={product.name}
                units={cart.quantityInCart(product)}
                onLess={() => cart.decreaseQuantity(product)}
                onMore={() => cart.increaseQuantity(product)}
              />
            </li>
          ))}
        </ul>
        {this.errorText && (
          <p class="refusal" role="alert">
            {this.errorText}
          </p>
        )}
        <p role="status">
          {bottleCountText(cart)} in the cart, {formatMoney(cart.getSubTotal())}
        </p>
      </>
    )
  }
}

interface QuantityButtonsProps {
  name?: string
  units: number
  onLess: () => void
  onMore: () => void
}

/**
 * At zero units the "less" button is disabled, so a tap can't ask for less than nothing.
 */
function QuantityButtons({ name, units, onLess, onMore }: QuantityButtonsProps) {
  return (
    <span class="units">
      <button type="button" aria-label={`One ${name} less`} disabled={!units} onClick={onLess}>
        −
      </button>
      <output>{units}</output>
      <button type="button" aria-label={`One ${name} more`} onClick={onMore}>
        +
      </button>
    </span>
  )
}

function bottleCountText(cart: CartStore) {
  // Counts bottles, not lines: two lines with quantities 1 and 2 give "3 bottles". An empty cart
  // gives "0 bottles", and the singular is for exactly one.
  const units = cart.productsInCart().reduce((sum, { quantity }) => sum + quantity, 0)
  return units === 1 ? '1 bottle' : `${units} bottles`
}
