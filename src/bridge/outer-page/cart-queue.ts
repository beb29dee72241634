import { deepCopy } from '../../tools/same-content'
import { type RemoteMessage, send } from '../channel'
import { pellmoraWidget } from '../pellmora-widget'
import type { RemoteName } from '../remote-function'

declare module '../pellmora-widget' {
  interface SdkGlobal {
    cartMail?: CartCallQueue
  }
}

/** The calls that must not get lost while the cart's page loads. */
const CALL_NAMES: readonly RemoteName[] = [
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
  'Cart_wineClubCheckout',
  'Cart_wineClubSubscriptionInfo',
  'Cart_customerChanged',
  'Cart_customerLoggedOut',
  'Cart_sourceURL',
]
const MESSAGE_TYPES = CALL_NAMES.map(name => `pellmora:${name}_request`)
const LOAD_STORED_CART_TYPE = 'pellmora:Cart_loadFromRemote_request'

/**
 * Keeps calls to the cart's page until that page can receive them. So a shopper can already add a bottle
 * while the cart's frame is loading.
 *
 * Never rename `pellmoraWidget.cartMail` or its public members: cached scripts of earlier builds use them.
 */
export class CartCallQueue {
  /**
   * The window in which the cart's page has started. If a script moves the cart's frame, the frame gets a new
   * window, and calls wait until the cart's page has started there.
   */
  private readyWindow: Window | null = null
  waitingCalls: RemoteMessage[] = []
  /** The latest request to load the shopper's stored cart. */
  private loadRequest?: RemoteMessage

  constructor(private readonly frame: HTMLIFrameElement) {}

  /** Keeps a call that the cart's page can't receive yet. Returns false for all other messages. */
  takes(message: RemoteMessage): boolean {
    const listens = this.readyWindow !== null && this.readyWindow === this.frame.contentWindow
    if (message.type === LOAD_STORED_CART_TYPE) this.loadRequest = message
    if (listens || !MESSAGE_TYPES.includes(message.type)) return false
    this.waitingCalls.push(deepCopy(message) as RemoteMessage)
    return true
  }

  /** Sends the calls that have waited. Runs each time that the cart's page has started. */
  deliver() {
    const messages = this.waitingCalls.splice(0)
    // A page that has loaded a second time has an empty cart. It must first load the stored cart. Otherwise
    // the next change would replace the stored cart by an almost empty one.
    if (this.readyWindow && this.loadRequest) messages.unshift(this.loadRequest)
    this.readyWindow = this.frame.contentWindow
    for (const message of messages)
      if (this.readyWindow) send(this.readyWindow, message, pellmoraWidget.hostName)
  }
}
