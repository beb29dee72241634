import { Component, createRef } from 'preact'
import type { Cart } from '../../models/cart'
import type { CartItem } from '../../models/cart-item'
import { PlaceholderPage } from '../../pieces/placeholder-page'
import { openPopup } from '../../pieces/popup'
import { ScreenFooter } from '../../pieces/screen-footer'
import { Skeleton } from '../../pieces/skeleton'
import { inBackground } from '../../tools/in-background'
import { formatMoney } from '../../tools/money'
import type { CartHost } from '../cart-host'
import { CartLine } from './cart-line'
import type { CartService } from './cart-service'

/** The animation with which the lines below a removed line move up. */
const MOVE_UP_TIMING = { duration: 160, easing: 'ease-out' }

/** What the cart's screen needs from the page around it. */
interface CartFlow {
  /**
   * The shopper's cart. A change of the offer type, like pick-up instead of delivery, replaces this object,
   * so never keep it in a field.
   */
  readonly sdkCart: Cart
  readonly cartService: Pick<CartService, 'addOrRemove' | 'remove' | 'pendingLoad'>
  readonly page: Pick<CartHost, 'hasBackButton' | 'isIdentifyingShopper' | 'openProduct'>
  continueShopping(): void
  toPaymentForm(): void
}

export class CartScreen extends Component<{ flow: CartFlow }> {
  private readonly lines = createRef<HTMLUListElement>()

  private readonly changeQuantity = (line: CartItem, quantity: number) =>
    inBackground(this.props.flow.cartService.addOrRemove(line, quantity))

  /** Removes a line, and moves the focus to the next line, so that a shopper can go on by keyboard. */
  private readonly remove = async (line: CartItem) => {
    const { cartService, sdkCart } = this.props.flow
    const index = sdkCart.getProductsList().findIndex(({ option }) => option === line.option)
    const { clientHeight: gap = 0 } = this.lines.current?.children[index] ?? {}
    await cartService.remove(line)
    requestAnimationFrame(() => {
      const after = [...(this.lines.current?.children ?? [])].slice(index)
      if (!matchMedia('(prefers-reduced-motion: reduce)').matches)
        for (const line of after)
          line.animate({ transform: [`translateY(${gap}px)`, 'none'] }, MOVE_UP_TIMING)
      const names = this.lines.current?.querySelectorAll<HTMLElement>('.cart-line-name') ?? []
      const next = names[Math.min(index, names.length - 1)]
      const target = next ?? document.querySelector<HTMLElement>('.go-back-button')
      target?.focus()
    })
  }

  render({ flow }: { flow: CartFlow }) {
    const { sdkCart: cart, cartService, page } = flow
    const isEmpty = cart.isCartEmpty()
    // While the cart loads, a placeholder shows. "The Cart Is Empty" would look as if the bottles were lost.
    const isLoading = isEmpty && (cartService.pendingLoad || page.isIdentifyingShopper)
    const leave = page.hasBackButton ? undefined : flow.continueShopping
    return (
      <>
        <div class="pm-content">
          {isLoading ? (
            <div class="pm-stack">
              <Skeleton lines={['70%', '40%', '25%']} />
            </div>
          ) : isEmpty ? (
            <PlaceholderPage
              icon="fa-shopping-cart"
              title="The Cart Is Empty"
              buttonText="Shop!"
              // If the footer has a button that leads back to the shop, this message needs none.
              onButtonClick={leave ? undefined : flow.continueShopping}
            />
          ) : (
            <ul class="cart-lines" ref={this.lines}>
              {cart.getProductsList().map(line => (
                <CartLine
                  key={line.option.option_id}
                  product={line}
                  onQuantityChanged={this.changeQuantity}
                  onProductRemoved={this.remove}
                  onProductClick={page.openProduct}
                />
              ))}
            </ul>
          )}
        </div>
        {!isEmpty && <CartSums flow={flow} />}
        {(leave || !isEmpty) && (
          <ScreenFooter
            goBack={leave}
            mainIcon="fa-credit-card"
            mainText="Proceed to Checkout"
            mainAction={() => flow.toPaymentForm()}
            mainDisabled={isEmpty}
          />
        )}
      </>
    )
  }
}

function explainCredit() {
  inBackground(
    openPopup({
      title: 'Store Credit',
      message: 'This is the amount of store credit you will earn after you make this purchase',
      buttons: [{ text: 'Close', type: 'notification-close-button' }],
    }),
  )
}

function CartSums({ flow }: { flow: CartFlow }) {
  const { sdkCart: cart } = flow
  const credit = cart.getStoreCredit()
  return (
    <div class="cart-sub-footer">
      {credit > 0 && (
        <button type="button" class="cart-sum" onClick={explainCredit}>
          Potential Store Credit*{' '}
          <span class="pm-figure" translate={false}>
            {formatMoney(credit)}
          </span>
        </button>
      )}
      <p class="cart-sum" role="status">
        Subtotal{' '}
        <span class="pm-figure" translate={false}>
          {formatMoney(cart.getSubTotal())}
        </span>
      </p>
      <button type="button" class="continue-shopping" onClick={flow.continueShopping}>
        Continue
        <br />
        shopping
      </button>
    </div>
  )
}
