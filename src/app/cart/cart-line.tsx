/*
 * Draws one product of the cart as a list item with picture, name, options, price and quantity
 * picker. Touch devices get a row that scrolls sideways to a delete button behind the content,
 * other devices have the button in front of it. The line keeps no state of its own: a choice goes
 * up through the callbacks in the props, and a new quantity shows once the parent renders the line
 * again.
 */
import { Component } from 'preact'
import { isTouchDevice } from '../../bridge/page/browser'
import type { CartItem } from '../../models/cart-item'
import { productOption } from '../../models/option-texts'
import { ProductImage } from '../../pieces/product-image'
import { Stepper } from '../../pieces/stepper'
import { formatMoney } from '../../tools/money'

interface CartLineProps {
  product: CartItem
  onQuantityChanged(product: CartItem, quantity: number): void
  onProductRemoved(product: CartItem): void
  /** Opens the product's page. Missing if products have no page of their own. */
  onProductClick?(product: CartItem): void
}

/** The highest quantity in the list of quantities. For more bottles there are buttons beside the list. */
const MAX_LISTED_QUANTITY = 30

const REMOVE_HINT = isTouchDevice
  ? 'Swipe the item to left to remove it from the cart'
  : 'Click on the trash bin to remove item from the cart'

/** One product in the cart. This component doesn't change the cart: it reports what the shopper wants. */
export class CartLine extends Component<CartLineProps> {
  /**
   * As an arrow function in a field, this keeps its `this` when it is passed as a click handler.
   * It reads the props when it is called, so it reports the product of the latest render.
   */
  private readonly remove = () => this.props.onProductRemoved(this.props.product)

  /**
   * Removes the line after a swipe over more than a third of its width. After a shorter swipe, the line moves
   * back.
   */
  private readonly onSwipeEnd = ({
    currentTarget: row,
  }: TouchEvent & { currentTarget: HTMLElement }) => {
    // In a row that is 360 px wide the limit is 120: a scroll of 121 removes the line, a scroll of
    // 120 moves it back.
    if (row.scrollLeft > row.clientWidth / 3) this.remove()
    else row.scrollTo({ left: 0, behavior: 'smooth' })
  }

  render({ product }: CartLineProps) {
    const removeButton = (
      <button
        type="button"
        class="cart-line-remove pm-icon-button"
        aria-label={`${isTouchDevice ? 'Delete' : 'Remove'} ${product.name} from cart`}
        onClick={this.remove}
      >
        <i class="fa fa-trash" /> {isTouchDevice && 'Delete'}
      </button>
    )
    if (!isTouchDevice)
      return (
        <li class="cart-line">
          {removeButton}
          {this.content()}
        </li>
      )
    return (
      <li class="cart-line-swipe" onTouchEnd={this.onSwipeEnd}>
        <div class="cart-line">{this.content()}</div>
        {removeButton}
      </li>
    )
  }

  private content() {
    const { product, onProductClick } = this.props
    const { option, name, price } = product
    // Stays undefined if there is no onProductClick. This one value decides below whether picture
    // and name are buttons or plain elements.
    const open = onProductClick && (() => onProductClick(product))
    const picture = <ProductImage product={product} hasNameBeside />
    const title = (
      <>
        {option.preorder_details?.till_available && (
          <span class="special-order">
            <i class="fa fa-clock fa-small" /> Special Order
          </span>
        )}
        {name}
      </>
    )
    // The picture's button does the same as the name's, so it is hidden from screen readers and
    // left out of the tab order. A name that is no button has a tabIndex of -1, because the cart's
    // screen moves the focus to `.cart-line-name` after a removal.
    return (
      <>
        {open ? (
          <button type="button" class="pm-stage" tabIndex={-1} aria-hidden="true" onClick={open}>
            {picture}
          </button>
        ) : (
          <span class="pm-stage">{picture}</span>
        )}
        {open ? (
          <button type="button" class="cart-line-name" onClick={open}>
            {title}
          </button>
        ) : (
          <p class="cart-line-name" tabIndex={-1}>
            {title}
          </p>
        )}
        <div class="cart-line-about">
          {productOption(option) || 'Size N/A'}
          {option.selected_product_modifiers?.map(({ id, title, fee }) => (
            <div key={id}>
              {title} <span translate={false}>{formatMoney(fee)}</span>
            </div>
          ))}
        </div>
        <div class="cart-line-buy">
          <span class="pm-price" translate={false}>
            {formatMoney(price)}
          </span>
          {this.quantityPicker()}
        </div>
      </>
    )
  }

  private quantityPicker() {
    const { product, onQuantityChanged } = this.props
    const { name, quantity, option } = product
    // Without a stock count there is no upper limit. A count of 0 stays 0, because `??` replaces
    // only null and undefined.
    const stock = Number(option.quantity ?? Number.POSITIVE_INFINITY)
    // A stock of 6 gives 1 to 6, a stock of 50 or an unlimited one gives 1 to 30.
    const quantities = Array.from(
      { length: Math.min(stock, MAX_LISTED_QUANTITY) },
      (_, index) => index + 1,
    )
    // A select can only show a value that it has an option for. With 45 bottles in the cart and 50
    // in stock, the list is 1 to 30, followed by 45.
    if (!quantities.includes(quantity)) quantities.push(quantity)
    const change = (wanted: number) => onQuantityChanged(product, wanted)
    return (
      <Stepper
        itemName={name}
        value={quantity}
        onStep={change}
        max={stock}
        minHint={REMOVE_HINT}
        maxHint={`We only have ${option.quantity} units in stock`}
      >
        <span class="pm-select quantity-picker">
          <select
            aria-label={`Select ${name} Quantity`}
            value={quantity}
            onChange={event => change(Number(event.currentTarget.value))}
          >
            {quantities.map(count => (
              <option key={count} value={count}>
                {count}
              </option>
            ))}
          </select>
        </span>
      </Stepper>
    )
  }
}
