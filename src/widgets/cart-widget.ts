import type { CartContent, CartRequest } from '../bridge/cart-calls'
import type { InitializationParams } from '../bridge/initialization-params'
import { CartMail } from '../bridge/outer-page/cart-mail'
import { buildURL } from '../bridge/page/document-head'
import { pellmoraWidget } from '../bridge/pellmora-widget'
import { register } from '../bridge/remote-function'
import type { ProductRecord } from '../client/records/product'
import { inBackground } from '../tools/in-background'
import { BaseWidget } from './base-widget'

/** The site's cart on a merchant's page, and the way from it to an order. */
export class CartWidget extends BaseWidget<'Cart'> {
  readonly goToCheckout = this.asking('goToCheckout')
  readonly goToLogin = this.asking('goToLogin')
  /** Empties the cart, for another store's products. */
  readonly setMerchant = this.asking('setMerchant')
  readonly customerChanged = this.asking('customerChanged')
  readonly customerLoggedOut = this.asking('customerLoggedOut')
  readonly customerAddressChanged = this.asking('editAddress')
  readonly removeFromCart = this.asking('removeFromCart')
  readonly getCartContent = this.asking('getCartContent')
  readonly isEmpty = this.asking('isEmpty')
  readonly clearCart = this.asking('clearCart')
  readonly useCoupon = this.asking('useCoupon')
  /** The way into a wine club, and what a member has of hers: both open here. */
  readonly wineClubCheckout = this.asking('wineClubCheckout')
  readonly wineClubSubscriptionInfo = this.asking('wineClubSubscriptionInfo')

  private contentChanged?: (content: CartContent) => void
  /** What the cart's page has to hear again when it starts anew, because its frame was moved. */
  private content?: CartContent
  private origin?: string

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
    const mail = new CartMail(this.iframe?.frame as HTMLIFrameElement)
    pellmoraWidget.cartMail = mail
    register('Cart_cartContentChanged', async content => {
      this.content = content
      this.contentChanged?.(content)
    })
    this.anyWidget.registerCall('innerReady', () => {
      if (this.origin) inBackground(this.setOrigin(this.origin))
      if (this.content) inBackground(this.makeCall('restore', this.content))
      mail.deliver()
    })
    this.registerMessages([
      'goToCheckout',
      'goToPayment',
      'removeFromCart',
      'addToCart',
      'transactionSuccess',
      'subscriptionSuccess',
      'customerPhoneChange',
      'setDefaultCreditCard',
      'addCreditCard',
      'removeCreditCard',
      'addDeliveryAddress',
      'addBillingAddress',
      'editDeliveryAddress',
      'editBillingAddress',
      'removeDeliveryAddress',
      'removeBillingAddress',
      'customerLogin',
      'customerLogout',
      'merchantSet',
      'wentToCheckout',
      'goBack',
      'openUs',
      'closeUs',
    ])
  }

  /** For whom its orders are counted. */
  setOrigin(origin: string) {
    this.origin = origin
    return this.makeCall('sourceURL', origin)
  }

  /** Of several callbacks the last one counts. */
  onCartContentChange(callback: (content: CartContent) => void) {
    this.contentChanged = callback
  }

  /** Answers the cart as it is then, also when the product could not be had. */
  addToCart(product: ProductRecord | CartRequest, quantity?: number) {
    if ('product' in product && 'quantity' in product) {
      product.quantity ||= 1
      return this.makeCall('addToCart', product)
    }
    const request = { product: product as ProductRecord, quantity: quantity || 1 }
    return this.makeCall('addToCart', request)
  }

  /** Brings back what the signed-in shopper left in the cart of a store. */
  loadFromRemote(merchantId: string) {
    return this.makeCall('loadFromRemote', { merchantId })
  }

  opened() {
    inBackground(this.makeCall('opened'))
  }

  closed() {
    inBackground(this.makeCall('closed'))
  }
}
