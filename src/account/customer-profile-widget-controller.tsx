import { tracker } from '../bridge/analytics/analytics-dispatcher'
import type { CustomerData } from '../bridge/remote-functions'
import type { WidgetCalls } from '../bridge/widget-calls'
import type { MerchantRecord } from '../client/records/merchant'
import { BaseWidgetController } from '../common/base-widget-controller'
import { closeOnEscape } from '../common/close-on-escape'
import { getMerchantLogo } from '../common/get-merchant-logo'
import { modals } from '../common/modal-service'
import type { Customer } from '../models/customer'
import { merchantsService } from '../models/merchants-service'
import { isSigningIn } from '../models/sign-in-lock'
import { storeIdOf } from '../models/store-ids'
import { placeToastsBelowContent } from '../pieces/room-for-toasts'
import { Skeleton } from '../pieces/skeleton'
import { WidgetHeader } from '../pieces/widget-header'
import { customerService } from '../shopper/customer-service'
import { loadWithSpinner } from '../shopper/load-with-spinner'
import { loginService } from '../shopper/login-service'
import { markSignOut } from '../shopper/mark-sign-out'
import { CustomerProfile } from '../shopper/profile/customer-profile'
import { removeTypedDetails } from '../shopper/sign-up/sign-up-reason'
import { withErrorMessage } from '../shopper/with-error-message'
import { inBackground } from '../tools/in-background'
import { LatestOnly } from '../tools/latest-only'
import type { PublicText } from '../tools/public-text'
import { runLater } from '../view/run-later'
import { registerProfileCalls } from './customer-profile-changes'
import { watchSession, withBackgroundRetries } from './customer-profile-session'
import { LoginOrRegister } from './login-or-register'

const importAddressAndCardLists = () => import('./customer-profile-lists')

/** What another page sends when it asks the shopper to sign in. */
type SignInRequest = Parameters<WidgetCalls['CustomerProfile']['customerLogin']>[0]

/**
 * Normally the merchant's page asks who is signed in, and this page then asks the backend. If no question
 * comes within this time, in ms, this page asks the backend anyway.
 */
const FIND_SHOPPER_DELAY_MS = 3000

/**
 * The page in the account's panel on a merchant's site. It signs the shopper in and out, and has their profile.
 * All other windows learn from this page who is signed in, and ask it for changes of the profile.
 */
export class CustomerProfileWidgetController extends BaseWidgetController<'CustomerProfile'> {
  private readonly customerService = customerService()
  private store: Partial<MerchantRecord> = {}
  /** The store's id, which is known before its record has loaded. */
  private storeId = ''
  private readonly latestStoreRequest = new LatestOnly()
  private signupMessage?: string
  /** Whether the panel stays open after the next sign-in. False while another page waits for the sign-in. */
  private stayOpen = true
  private creditLoadedFor: { customer?: Customer | null; id?: string } = {}
  private shownShopperId?: string
  private readonly restoreSignIn = withBackgroundRetries(async (merchantId?: string) => {
    const wasSigningIn = isSigningIn()
    const idBefore = this.customerService.getCustomer()?.id
    // The credit may have changed elsewhere, too, and loads again with the account.
    this.creditLoadedFor = {}
    const customer = await loginService().cookieLogin(merchantId || this.storeId)
    // A sign-in was still pending. Its page may have been closed before it could tell the other tabs.
    if (customer && wasSigningIn) this.tellTabsShopperChanged()
    // If `stayOpen` is false, another page waits for this sign-in.
    if (customer && customer.id !== idBefore && !this.stayOpen) this.completeSignIn(customer)
    return customer
  })
  private tellTabsShopperChanged = () => {}

  override start() {
    super.start()
    closeOnEscape(this.close)
    placeToastsBelowContent()
    this.customerService.onChange(customer => this.onCustomerChange(customer))
    registerProfileCalls(this)
    this.registerCall('setMerchant', async store => void this.setStore(store))
    this.registerCall('setSignupMessage', async text => {
      this.signupMessage = text
    })
    this.registerCall('loadFromCookie', async merchantId => {
      const customer = await this.restoreSignIn(merchantId)
      // Reports again that nobody is signed in, because other windows may have missed the last report.
      if (!customer) this.broadcastShopper()
      return toCustomerData(customer) ?? undefined
    })
    this.registerCall('getCustomer', async () => this.broadcastShopper())
    this.registerCall('customerLogin', async login => this.onSignInRequest(login))
    this.registerCall('customerLogout', () => this.logoutForOtherPage())
    this.notifyReady()
    runLater(
      FIND_SHOPPER_DELAY_MS,
      () => this.customerService.signInStatus() === 'unknown' && this.restoreSignIn(),
    )
  }

  /** Loads the account again, because the shopper may have changed it on another device. */
  protected override panelOpened() {
    void this.restoreSignIn()
  }

  protected override panelClosed() {
    // The shopper has closed the panel, so no other page waits for a sign-in any more.
    this.stayOpen = true
  }

  protected override watchSession() {
    this.tellTabsShopperChanged = watchSession(() => this.restoreSignIn())
  }

  /** Sets the store of this page, from its record or from its id. With an id, the record is loaded first. */
  private async setStore(store?: MerchantRecord | string) {
    if (!store) return
    const isLatest = this.latestStoreRequest.start()
    this.storeId = storeIdOf(store)
    const loadRecord = () => merchantsService().getMerchant(this.storeId)
    const record = typeof store === 'string' ? await loadRecord().catch(() => undefined) : store
    if (!record || !isLatest()) return
    this.store = record
    this.loadCredit()
  }

  private onCustomerChange(customer: Customer | null) {
    // Closes the previous shopper's open forms: the next shopper could save them to their own profile. Forms
    // that a guest has opened stay when the guest signs in.
    if (this.shownShopperId && customer?.id !== this.shownShopperId) {
      modals().hide()
      inBackground(removeTypedDetails())
      markSignOut()
    }
    this.shownShopperId = customer?.id
    this.loadCredit()
    this.broadcastShopper(customer)
  }

  private broadcastShopper(customer = this.customerService.getCustomer()) {
    inBackground(this.makeCall('customerChanged', toCustomerData(customer)))
  }

  /** Loads the shopper's credit at this store, once for each shopper and store. */
  private loadCredit() {
    const { id } = this.store
    const customer = this.customerService.getCustomer()
    if (!id || !this.customerService.loggedIn()) return
    if (customer === this.creditLoadedFor.customer && id === this.creditLoadedFor.id) return
    this.creditLoadedFor = { customer, id }
    void this.customerService.getMerchantRelatedInfo({ id })
  }

  private onSignInRequest(login?: SignInRequest) {
    if (login == null) return
    const { stayOpen, from } = typeof login === 'object' ? login : { stayOpen: login }
    if (!stayOpen) this.stayOpen = false
    if (!from) return
    tracker().trackView(`Requested login from ${from}` as PublicText, 'loginRegister')
    // The shopper is already signed in, but the page that asks doesn't know it yet.
    if (!this.stayOpen && this.customerService.loggedIn())
      this.completeSignIn(this.customerService.getCustomer()!)
  }

  private readonly completeSignIn = (customer: Customer) => {
    // Merchants' pages rely on this order: when they get `customerLoggedIn`, the panel is closed, and they know
    // the shopper.
    if (!this.stayOpen) this.close()
    this.stayOpen = true
    this.customerService.notifyChange()
    inBackground(this.makeCall('customerLoggedIn', toCustomerData(customer)!))
    this.tellTabsShopperChanged()
  }

  private readonly logout = async () => {
    if (!this.customerService.loggedIn()) return
    await withErrorMessage(this.customerService.logout())
    this.tellTabsShopperChanged()
  }

  /**
   * Signs the shopper out for another page, which doesn't have to wait for the backend. If the sign-out
   * fails, the panel opens and shows that the shopper is still signed in.
   */
  private logoutForOtherPage() {
    this.logout().catch(() => {
      this.customerService.notifyChange()
      inBackground(this.makeCall('openUs'))
    })
    tracker().trackView('Logout', 'logout')
    return this.makeCall('customerLoggedOut')
  }

  private readonly resetPassword = () =>
    loginService().forgotPassword(this.customerService.getCustomer()?.email, this.storeId)

  private readonly close = () => {
    inBackground(this.makeCall('closeUs'))
  }

  private trackScreen(title: 'Login' | 'Register') {
    tracker().trackView(title, title.toLowerCase() as PublicText)
    tracker().trackEvent('Customer', title, 'Init')
  }

  override view() {
    return (
      <div class="pm-screen">
        <WidgetHeader
          merchantName={this.store.name}
          onGoBack={() => inBackground(this.makeCall('goBack'))}
          onClose={this.close}
        />
        <div class="pm-content">{this.renderScreen()}</div>
      </div>
    )
  }

  private renderScreen() {
    switch (this.customerService.signInStatus()) {
      case 'unknown':
        return (
          <div class="pm-stack">
            <Skeleton lines={['60%', '100%', '85%']} />
          </div>
        )
      case 'guest':
        return (
          <LoginOrRegister
            merchantId={this.storeId}
            logo={getMerchantLogo(this.store as MerchantRecord)}
            signupMessage={this.signupMessage}
            onLogin={this.completeSignIn}
            onSwitch={this.trackScreen}
          />
        )
      case 'signed in':
        return (
          <CustomerProfile
            customer={this.customerService.getCustomer()!}
            merchant={this.store as MerchantRecord}
            onResetPassword={this.resetPassword}
            onLogout={this.logout}
            onShowAddresses={async () =>
              (await loadWithSpinner(importAddressAndCardLists))?.showAddresses()
            }
            onShowCreditCards={async () =>
              (await loadWithSpinner(importAddressAndCardLists))?.showCreditCards()
            }
          />
        )
    }
  }
}

/** Only changes the type: a call to another window copies the customer's data, but not the methods. */
function toCustomerData(customer: Customer | null) {
  return customer as CustomerData | null
}
