import type { InitializationParams } from '../bridge/initialization-params'
import { buildURL } from '../bridge/page/document-head'
import { inBackground } from '../tools/in-background'
import { BaseWidget } from './base-widget'

/**
 * The shopper's account on a merchant's page. Here shoppers sign in, also if another widget needs that. The
 * addresses and cards that they change in the cart are sent to this widget, too.
 */
export class CustomerProfileWidget extends BaseWidget<'CustomerProfile'> {
  readonly setMerchant = this.methodFor('setMerchant')
  readonly setSignupMessage = this.methodFor('setSignupMessage')
  /** Signs a shopper in whom the backend recognises by the login cookies of an earlier visit. */
  readonly loadFromCookie = this.methodFor('loadFromCookie')
  /** Asks the account's page who is signed in. The answer comes with `onCustomerChanged`. */
  readonly getCustomer = this.methodFor('getCustomer')
  readonly logout = this.methodFor('customerLogout')

  /** Saves the shopper's new phone number. */
  readonly phoneChange = this.methodFor('phoneChange')
  readonly addDeliveryAddress = this.methodFor('addDeliveryAddress')
  readonly addBillingAddress = this.methodFor('addBillingAddress')
  readonly editDeliveryAddress = this.methodFor('editDeliveryAddress')
  readonly editBillingAddress = this.methodFor('editBillingAddress')
  readonly removeDeliveryAddress = this.methodFor('removeDeliveryAddress')
  readonly removeBillingAddress = this.methodFor('removeBillingAddress')
  readonly addCreditCard = this.methodFor('addCreditCard')
  readonly removeCreditCard = this.methodFor('removeCreditCard')
  readonly setDefaultCreditCard = this.methodFor('setDefaultCreditCard')

  /** Waits until the account's page has loaded: a shopper may tap to pay before that. */
  private readonly askForLogin = this.methodWhenReady('customerLogin')
  /**
   * Resolves the promise of the last `initiateLogin`. Undefined if the shopper has closed the account's panel
   * since, and opened it again without such a request.
   */
  onLoginPromiseCallback?: () => void
  /** Whether the panel was closed after the last `initiateLogin`. */
  private hasLeftLogin = false

  constructor(
    element: string | Element,
    params?: InitializationParams<'CustomerProfile'>,
    onReady?: (widget: CustomerProfileWidget) => void,
  ) {
    super({
      name: 'CustomerProfile',
      element,
      iframe_id: 'pellmora-customer-profile-iframe',
      widget_base_url: buildURL('customer_profile'),
      initialization_params: { ...params, disable_location_hash_sync: true },
      on_ready: onReady,
    })
    // This handler runs before the merchant's callback for the same message. Code that waits for
    // `initiateLogin` still continues after that callback, because a promise never continues at once.
    this.registerCall('customerLoggedIn', () => {
      this.onLoginPromiseCallback?.()
      this.onLoginPromiseCallback = undefined
    })
    this.registerMessages([
      'customerChanged',
      'customerLoggedIn',
      'customerLoggedOut',
      'openUs',
      'closeUs',
      'initiateLogin',
      'goBack',
    ])
  }

  /** Shows the sign-in. The panel closes after it, unless `stayOpen` is set. */
  login(stayOpen?: boolean) {
    return this.askForLogin({ stayOpen })
  }

  /**
   * Shows the sign-in, and resolves once the shopper has signed in. `from` names the panel that needs it:
   * "cart", "orderHistory".
   */
  initiateLogin(from: string): Promise<void> {
    return new Promise(resolve => {
      this.runCallback('initiateLogin')
      inBackground(this.askForLogin({ stayOpen: false, from }))
      this.onLoginPromiseCallback = resolve
      this.hasLeftLogin = false
    })
  }

  /** Tells the account's page that its panel has opened. `closed` tells it that the panel has closed. */
  opened() {
    // The shopper has opened the panel again on their own: a sign-in now doesn't answer the earlier request.
    if (this.hasLeftLogin) this.onLoginPromiseCallback = undefined
    inBackground(this.makeCall('opened'))
  }

  closed() {
    this.hasLeftLogin = true
    inBackground(this.makeCall('closed'))
  }
}
