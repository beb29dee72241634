import type { CartContent } from '../bridge/cart-calls'
import { register } from '../bridge/remote-function'
import { MenuButton } from './menu-button'

/** The button that opens the cart, with the number of bottles in it. */
export class CartButton extends MenuButton {
  /** Whether the button follows the changes of the cart. */
  shouldUpdateCart = true
  /** The badge with the number of bottles. */
  readonly button_icon?: HTMLSpanElement

  constructor(element: Element) {
    super(element, {
      button_key: 'cartButton',
      button_id: 'pellmora-cart-button',
      icon_id: 'pellmora-cart-button-icon',
    })
    this.button_icon = document.createElement('span')
    this.button_icon.className = 'badge hide'
    this.button.append(this.button_icon)
    this.colorBadge()
    register('Cart_cartContentChanged', content => this.cartContentChanged(content))
  }

  override setBackgroundColor(color: string) {
    super.setBackgroundColor(color)
    this.colorBadge()
  }

  /** Sets the badge's text, because this button itself has only an icon. */
  override setText(text: string) {
    if (!this.button_icon) return
    this.button_icon.textContent = text
    this.button.classList.toggle('many', text.length > 2)
    this.animate()
  }

  /** With `false`, changes of the cart neither update the number of bottles nor show a hidden button. */
  listenToCartChanges(listens: boolean) {
    this.shouldUpdateCart = listens
  }

  /** Shows the button, with the number of bottles that are now in the cart. */
  cartContentChanged(content?: CartContent) {
    if (!this.shouldUpdateCart) return
    const products = content?.products ?? []
    const count = products.reduce((sum, { quantity }) => sum + Number(quantity ?? 0), 0)
    this.button_icon?.classList.toggle('hide', !count)
    if (count) this.setText(String(count))
    this.show()
  }

  /** The badge has the button's colours, but swapped. */
  private colorBadge() {
    const { color, backgroundColor } = this.button.style
    if (this.button_icon)
      Object.assign(this.button_icon.style, { background: color, color: backgroundColor })
  }
}
