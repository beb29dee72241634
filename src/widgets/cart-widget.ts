import type { AddToCartRequest, CartContent } from '../bridge/cart-calls'
import type { InitializationParams } from '../bridge/initialization-params'
import { CartCallQueue } from '../bridge/outer-page/cart-queue'
import { buildURL } from '../bridge/page/document-head'
import { pellmoraWidget } from '../bridge/pellmora-widget'
import { register } from '../bridge/remote-function'
import type { ProductRecord } from '../client/records/product'
import { inBackground } from '../tools/in-background'
import { BaseWidget } from './base-widget'

/** Changes to the shopper's account that the cart's page asks for. The account's page makes them. */
export const ACCOUNT_CHANGES = [
  'addDeliveryAddress',
  'addBillingAddress',
  'editDeliveryAddress',
  'editBillingAddress',
  'removeDeliveryAddress',
  'removeBillingAddress',
  'setDefaultCreditCard',
  'addCreditCard',
  'removeCreditCard',
] as const

/** The cart and the checkout on a merchant's page. */
export class CartWidget extends BaseWidget<'Cart'> {
  readonly goToCheckout = this.methodFor('goToCheckout')
  readonly goToLogin = this.methodFor('goToLogin')
  /** Empties the cart, so that it can hold another store's products. */
  readonly setMerchant = this.methodFor('setMerchant')
  readonly customerChanged = this.methodFor('customerChanged')
  readonly customerLoggedOut = this.methodFor('customerLoggedOut')
  /** The cart's page ignores this call. Merchants' code may still make it. */
  readonly customerAddressChanged = this.methodFor('editAddress')
  readonly removeFromCart = this.methodFor('removeFromCart')
  readonly getCartContent = this.methodFor('getCartContent')
  readonly isEmpty = this.methodFor('isEmpty')
  readonly clearCart = this.methodFor('clearCart')
  readonly useCoupon = this.methodFor('useCoupon')
  /** Opens the checkout of a wine club, which is one of the cart's screens. */
  readonly wineClubCheckout = this.methodFor('wineClubCheckout')
  /** Opens the cart's screen with a member's subscription to a wine club. */
  readonly wineClubSubscriptionInfo = this.methodFor('wineClubSubscriptionInfo')

  cartContentChangedCallback?: (content: CartContent) => unknown
  // If the cart's page loads again, it gets these two values back.
  private content?: CartContent
  private lastOrigin?: string

  constructor(
    element: string | Element,
    params?: InitializationParams<'Cart'>,
    onReady?: (widget: CartWidget) => void,
  ) {
    super({
      name: 'Cart',
      element,
      iframe_id: 'pellmora-cart-iframe',
      widget_base_url: buildURL('widget_mobile'),
      initialization_params: params,
      on_ready: onReady,
    })
    const queue = new CartCallQueue(this.iframe?.frame as HTMLIFrameElement)
    pellmoraWidget.cartMail = queue
    register('Cart_cartContentChanged', async content => {
      this.content = content
      return this.cartContentChangedCallback?.(content) as undefined
    })
    this.asAnyWidget.registerCall('innerReady', () => {
      if (this.lastOrigin) inBackground(this.setOrigin(this.lastOrigin))
      if (this.content) inBackground(this.makeCall('restore', this.content))
      queue.deliver()
    })
    this.registerMessages([
      'goToCheckout',
      'goToPayment',
      'removeFromCart',
      'addToCart',
      'transactionSuccess',
      'subscriptionSuccess',
      'customerPhoneChange',
      ...ACCOUNT_CHANGES,
      'customerLogin',
      'customerLogout',
      'merchantSet',
      'wentToCheckout',
      'goBack',
      'openUs',
      'closeUs',
    ])
  }

  /**
   * Tells the cart from which part of the merchant's page the next orders come: "app://storefront.12" is the
   * store front of store 12.
   */
  setOrigin(origin: string) {
    this.lastOrigin = origin
    return this.makeCall('sourceURL', origin)
  }

  /** Sets the callback for changes of the cart. It replaces an earlier one. */
  onCartContentChange(callback: (content: CartContent) => unknown) {
    this.cartContentChangedCallback = callback
  }

  /** Resolves with the cart's content, even if the product couldn't be added. */
  addToCart(product: ProductRecord | AddToCartRequest, quantity?: number) {
    if ('product' in product && 'quantity' in product) {
      product.quantity ||= 1
      return this.makeCall('addToCart', product)
    }
    const request = { product: product as ProductRecord, quantity: quantity || 1 }
    return this.makeCall('addToCart', request)
  }

  /** Loads what the shopper has left in the cart at this store. */
  loadFromRemote(merchantId: string) {
    return this.makeCall('loadFromRemote', { merchantId })
  }
}
