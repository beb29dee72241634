import type { CartContent } from '../bridge/cart-calls'
import { register } from '../bridge/remote-function'
import { MenuButton } from './menu-button'

/** Opens the cart, and tells how many bottles are in it. */
export class CartButton extends MenuButton {
  shouldUpdateCart = true
  /** The badge. */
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
    register('Cart_cartContentChanged', content => this.cartContentChanged(content))
  }

  override setBackgroundColor(color: string) {
    super.setBackgroundColor(color)
    // The badge is the button the other way round.
    if (this.button_icon) {
      const { style } = this.button_icon
      style.background = this.button.style.color
      style.color = color
    }
  }

  override setText(text: string) {
    if (!this.button_icon) return
    this.button_icon.textContent = text
    this.animate()
  }

  /** Without it the button neither counts nor shows itself when the cart changes. */
  listenToCartChanges(listens: boolean) {
    this.shouldUpdateCart = listens
  }

  cartContentChanged(content?: CartContent) {
    if (!this.shouldUpdateCart) return
    const products = content?.products ?? []
    const count = products.reduce((sum, { quantity }) => sum + Number(quantity ?? 0), 0)
    this.button_icon?.classList.toggle('hide', !count)
    if (count) this.setText(String(count))
    this.show()
  }
}
