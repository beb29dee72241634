/*
 * Sums up a store's stock for the cart in one button, which unfolds the list of lines. Count,
 * total and list come from a single `getCartAvailability` result, so they agree with each other.
 * The component itself remembers only whether the list is open.
 */
import { Component } from 'preact'
import type { RemoteCartItem } from '../../client/records/cart'
import { productOption } from '../../models/option-texts'
import { ProductImage } from '../../pieces/product-image'
import { OptionPrice } from '../../pieces/product-price'
import { formatMoney } from '../../tools/money'
import { getCartAvailability } from './cart-availability'

interface CartCheckoutItemsProps {
  cartProducts: readonly RemoteCartItem[]
}

/** How many lines of the cart a store has in stock, and what they cost. A tap lists all lines. */
export class CartCheckoutItems extends Component<CartCheckoutItemsProps> {
  /**
   * A plain field and not Preact state: writing it doesn't by itself schedule a render.
   */
  private isOpen = false

  /**
   * An arrow function, so `this` is still the component when the button calls it.
   */
  private readonly toggle = () => {
    this.isOpen = !this.isOpen
  }

  render({ cartProducts }: CartCheckoutItemsProps) {
    // Computed anew in each render, so the figures follow the props. With two lines, one out of
    // stock and the other 2 bottles at $20 with a $5 add-on, the button shows 1/2 and $50.00.
    const { lines, availableCount, total } = getCartAvailability(cartProducts)
    // Lines that aren't available stay in the list, with "Size N/A" and "Out Of Stock", but add
    // nothing to the total.
    return (
      <>
        <button
          type="button"
          class="cart-checkout-items"
          aria-expanded={this.isOpen}
          onClick={this.toggle}
        >
          <i class="fa fa-shopping-cart fa-small" />
          <span>
            Available items from cart (
            <span translate={false}>
              {availableCount}/{lines.length}
            </span>
            ) <i class={`fa fa-small fa-chevron-down ${this.isOpen ? 'is-open' : ''}`} />
          </span>
          <span class="pm-figure" translate={false}>
            {formatMoney(total)}
          </span>
        </button>
        {this.isOpen && (
          <ul class="cart-checkout-lines">
            {lines.map(({ line, availableOption, addOns }) => (
              <li key={line.option_id}>
                <span class="pm-stage">
                  {line.product && (
                    <ProductImage product={line.product} size="thumbnail" hasNameBeside />
                  )}
                </span>
                <span class="pm-item-text">
                  {line.product?.name}
                  <small>
                    <span translate={false}>x{line.quantity}</span>{' '}
                    {productOption(availableOption) || 'Size N/A'}
                  </small>
                  {addOns.map(({ id, title, fee }) => (
                    <small key={id}>
                      {title} <span translate={false}>{formatMoney(fee)}</span>
                    </small>
                  ))}
                </span>
                {availableOption ? (
                  <OptionPrice option={availableOption} />
                ) : (
                  <span class="pm-note">Out Of Stock</span>
                )}
              </li>
            ))}
          </ul>
        )}
      </>
    )
  }
}
