import type { InitializationParams } from '../bridge/initialization-params'
import { buildURL } from '../bridge/page/document-head'
import { inBackground } from '../tools/in-background'
import { BaseWidget } from './base-widget'

/** The shopper's account on a merchant's page. Shoppers also sign in here when another widget needs it. */
export class CustomerProfileWidget extends BaseWidget<'CustomerProfile'> {
  readonly setMerchant = this.methodFor('setMerchant')
  readonly setSignupMessage = this.methodFor('setSignupMessage')
  /** Signs the shopper in by the login cookies of an earlier visit. */
  readonly loadFromCookie = this.methodFor('loadFromCookie')
  /** Asks the widget's frame who is signed in. The frame answers with the event `customerChanged`. */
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

  /** Asks the account's page, as soon as it has loaded, to let the shopper sign in. */
  private readonly askForLogin = this.methodWhenReady('customerLogin')
  /** Resolves the promise of the last `initiateLogin`. Undefined if no code waits for a sign-in. */
  onLoginPromiseCallback?: () => void
  /** Whether the panel has closed since the last `initiateLogin`. */
  private hasPanelClosed = false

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

  /** Sets whether the panel with this widget stays open after the next sign-in. By default it closes. */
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
      this.hasPanelClosed = false
    })
  }

  override opened() {
    // If the shopper has closed a sign-in, the code that waited for it must not run after their next sign-in.
    if (this.hasPanelClosed) this.onLoginPromiseCallback = undefined
    return super.opened()
  }

  override closed() {
    this.hasPanelClosed = true
    return super.closed()
  }
}
