import { deepCopy } from '../../tools/same-content'
import { type RemoteMessage, send } from '../channel'
import { pellmoraWidget } from '../pellmora-widget'
import type { RemoteName } from '../remote-function'

declare module '../pellmora-widget' {
  interface SdkGlobal {
    cartQueue?: CartQueue
  }
}

/** The requests that the cart's page gets from the merchant's page and from other frames. */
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
const REQUEST_TYPES = REQUESTS.map(name => `pellmora:${name}_request`)
const LOAD_REQUEST_TYPE = 'pellmora:Cart_loadFromRemote_request'

/**
 * Keeps requests to the cart's page, in order, until that page listens: a shopper may add a bottle
 * while the cart's frame is still loading.
 */
export class CartQueue {
  /**
   * The window of the cart's frame, once the cart's page has started there. If a script moves the frame's
   * element in the merchant's page, the browser loads the frame again, in a new window.
   */
  private readyWindow: Window | null = null
  private waiting: RemoteMessage[] = []
  /** The latest request to load the shopper's stored cart. */
  private loadRequest?: RemoteMessage

  constructor(private readonly frame: HTMLIFrameElement) {}

  /** Keeps a request that the cart's page can't receive yet. Returns false for all other messages. */
  tryKeep(message: RemoteMessage): boolean {
    const listens = this.readyWindow !== null && this.readyWindow === this.frame.contentWindow
    if (message.type === LOAD_REQUEST_TYPE) this.loadRequest = message
    if (listens || !REQUEST_TYPES.includes(message.type)) return false
    this.waiting.push(deepCopy(message) as RemoteMessage)
    return true
  }

  /**
   * Sends the requests that have waited. Called when the cart's page has started, for the first time or
   * again.
   */
  deliver() {
    const messages = this.waiting.splice(0)
    // A cart's page that has loaded again is empty, and each change stores the whole cart. So the page must
    // load the stored cart first, or the next change would replace the stored cart.
    if (this.readyWindow && this.loadRequest) messages.unshift(this.loadRequest)
    this.readyWindow = this.frame.contentWindow
    for (const message of messages)
      if (this.readyWindow) send(this.readyWindow, message, pellmoraWidget.hostName)
  }
}
