import type { InitializationParams } from '../bridge/initialization-params'
import { buildURL } from '../bridge/page/document-head'
import { inBackground } from '../tools/in-background'
import { BaseWidget } from './base-widget'

/**
 * The shopper's account on a merchant's page: who she is, a sign-in for whoever needs one, and the
 * changes that the cart's page asks for.
 */
export class CustomerProfileWidget extends BaseWidget<'CustomerProfile'> {
  readonly setMerchant = this.asking('setMerchant')
  readonly setSignupMessage = this.asking('setSignupMessage')
  readonly loadFromCookie = this.asking('loadFromCookie')
  /** The customer arrives with `onCustomerChanged`. */
  readonly getCustomer = this.asking('getCustomer')
  readonly logout = this.asking('customerLogout')

  readonly phoneChange = this.asking('phoneChange')
  readonly addDeliveryAddress = this.asking('addDeliveryAddress')
  readonly addBillingAddress = this.asking('addBillingAddress')
  readonly editDeliveryAddress = this.asking('editDeliveryAddress')
  readonly editBillingAddress = this.asking('editBillingAddress')
  readonly removeDeliveryAddress = this.asking('removeDeliveryAddress')
  readonly removeBillingAddress = this.asking('removeBillingAddress')
  readonly addCreditCard = this.asking('addCreditCard')
  readonly removeCreditCard = this.asking('removeCreditCard')
  readonly setDefaultCreditCard = this.asking('setDefaultCreditCard')

  /** Whoever taps to pay may be quicker than the account's page. */
  private readonly askForLogin = this.askingOnceStarted('customerLogin')
  /** Settles what asked last for a sign-in, if she has not turned away from that. */
  onLoginPromiseCallback?: () => void
  /** The panel has closed since that was asked. */
  private isLeft = false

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
    // Before the merchant's page hears of it; what has waited for the sign-in goes on after that.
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

  /** Has the panel close after the next sign-in, unless it is to stay. */
  login(stayOpen?: boolean) {
    return this.askForLogin({ stayOpen })
  }

  /** Lets the shopper sign in. `from` names what asks for it: "cart", "orderHistory". */
  initiateLogin(from: string): Promise<void> {
    return new Promise(resolve => {
      this.answer('initiateLogin')
      inBackground(this.askForLogin({ stayOpen: false, from }))
      this.onLoginPromiseCallback = resolve
      this.isLeft = false
    })
  }

  opened() {
    // She comes by herself this time.
    if (this.isLeft) this.onLoginPromiseCallback = undefined
    inBackground(this.makeCall('opened'))
  }

  closed() {
    this.isLeft = true
    inBackground(this.makeCall('closed'))
  }
}
