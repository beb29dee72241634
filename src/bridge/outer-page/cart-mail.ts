import { deepCopy } from '../../tools/same-content'
import { type RemoteMessage, send } from '../channel'
import { pellmoraWidget } from '../pellmora-widget'
import type { RemoteName } from '../remote-function'

declare module '../pellmora-widget' {
  interface PellmoraWidget {
    cartMail?: CartMail
  }
}

/** What the cart's page is asked for, from the merchant's page itself and from other frames. */
const REQUESTS: readonly RemoteName[] = [
  'Cart_dispatchAction',
  'Cart_addToCart',
  'Cart_removeFromCart',
  'Cart_getCartContent',
  'Cart_isEmpty',
  'Cart_setMerchant',
  'Cart_clearCart',
  'Cart_loadFromRemote',
  'Cart_useCoupon',
  'Cart_goToCheckout',
  'Cart_goToLogin',
  'Cart_customerChanged',
  'Cart_customerLoggedOut',
  'Cart_sourceURL',
]
const types = REQUESTS.map(name => `pellmora:${name}_request`)
const LOAD = 'pellmora:Cart_loadFromRemote_request'

/**
 * A shopper may put a bottle in while the cart's frame is still loading. Until its page listens, what
 * is asked of it waits here, in order.
 */
export class CartMail {
  /** The frame's window whose page listens: a frame that is moved starts anew. */
  private listener: Window | null = null
  private waiting: RemoteMessage[] = []
  /** Asks for the cart that the shopper left. */
  private load?: RemoteMessage

  constructor(private readonly frame: HTMLIFrameElement) {}

  /** Whether the message waits. */
  takes(message: RemoteMessage): boolean {
    const listens = this.listener !== null && this.listener === this.frame.contentWindow
    if (message.type === LOAD) this.load = message
    if (listens || !types.includes(message.type)) return false
    this.waiting.push(deepCopy(message) as RemoteMessage)
    return true
  }

  deliver() {
    const messages = this.waiting.splice(0)
    // Each change is stored with the whole cart: a page that starts anew must first have it again.
    if (this.listener && this.load) messages.unshift(this.load)
    this.listener = this.frame.contentWindow
    for (const message of messages)
      if (this.listener) send(this.listener, message, pellmoraWidget.hostName)
  }
}
