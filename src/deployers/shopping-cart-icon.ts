import type { CartContent } from '../bridge/cart-calls'
import { pellmoraWidget } from '../bridge/pellmora-widget'
import { register } from '../bridge/remote-function'
import { fetchAPI } from '../bridge/resource-storage'
import { waitAtMost } from '../tools/wait-at-most'
import { type IconConfig, PANEL_TIMEOUT_MS, PanelIcon } from './base/panel-icon'
import { sidePanels } from './panels/side-panels'
import { addPanelSlots } from './panels/slots'
import { togglePanel } from './panels/toggle-panel'
import { ShoppingCartIconProvider } from './site/providers'

const MARKUP = `<div id="pm-shopping-cart-icon-container" class="pm-shopping-cart"><div class="pm-shopping-cart-icon" role="button" aria-label="Shopping Cart"><svg width="30" height="30" viewBox="0 0 36 36" fill="none" stroke="currentColor" stroke-width="2" stroke-linecap="round" stroke-linejoin="round" aria-hidden="true"><path d="M4 6h4l4.5 17h15L31 11H9.5"/><circle cx="14" cy="29" r="2"/><circle cx="26" cy="29" r="2"/></svg></div><div class="pm-shopping-cart-counter"></div></div>`

interface StoredCart {
  cart?: { items?: Items }
}
type Items = readonly { quantity?: string | number }[]

/** An icon for the merchant's own header, which shows how many bottles are in the cart, and opens it. */
export class ShoppingCartIcon extends PanelIcon {
  /** The icon's element. */
  cartElement?: HTMLElement
  cartCounter?: HTMLElement
  /** The element that contains the panels of the cart and the account. */
  containersElem?: HTMLElement

  constructor(element: HTMLElement, config: IconConfig) {
    super(element, config, ShoppingCartIconProvider)
  }

  /** The icon's name for the backend and analytics, and not a URL's origin. */
  getOrigin() {
    return `app://cartIcon.${this.currentMerchantId}`
  }

  /** Draws the icon, and keeps the number of bottles beside it up to date. */
  deploy() {
    this.cartElement = this.draw('shopping_cart_icon', MARKUP)
    this.cartCounter = this.cartElement.querySelector<HTMLElement>('.pm-shopping-cart-counter')!
    let hasChanged = false
    const showCount = async ({ products }: CartContent) => {
      hasChanged = true
      this.handleItems(products)
    }
    register('Cart_cartContentChanged', showCount)
    // The cart's widget knows the latest content, if the page has this widget. The answer to the request
    // below can be an old one from the page's cache.
    void pellmoraWidget.cart?.getCartContent().then(showCount)
    void fetchAPI<StoredCart>(`cart/customer/${this.currentMerchantId}.json`).then(answer => {
      const items = answer?.data?.cart?.items
      if (items && !hasChanged) this.handleItems(items)
    })
  }

  /** Whether the page has the cart's widget. The cart itself can be empty. */
  hasCart() {
    return Boolean(pellmoraWidget.cart)
  }

  /** Shows how many bottles the cart has. */
  handleItems(items: Items = []) {
    const bottleCount = items.reduce((sum, { quantity }) => sum + Number(quantity ?? 0), 0)
    const { classList } = this.cartCounter!
    this.cartCounter!.textContent = String(bottleCount)
    classList.toggle('has-items', bottleCount > 0)
    classList.toggle('many', bottleCount > 99)
  }

  protected async toggle() {
    if (!this.hasCart()) await this.deployCart()
    await togglePanel('cart', true)
  }

  /** Places the panels of the cart and the account on a page without a cart. */
  async deployCart() {
    await this.loadConfig()
    this.containersElem = addPanelSlots('pellmora-containers-container', [
      'cart',
      'customerProfile',
    ])
    await this._deployCart()
  }

  /** Places the two panels in the empty elements that `deployCart` has added. */
  async _deployCart() {
    void sidePanels().place('customerProfile', this)
    await waitAtMost(PANEL_TIMEOUT_MS, sidePanels().place('cart', this))
  }
}
