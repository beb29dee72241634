import { tracker } from '../bridge/analytics/analytics-dispatcher'
import type { RemoteCustomer } from '../bridge/remote-functions'
import type { WidgetCalls } from '../bridge/widget-calls'
import type { MerchantRecord } from '../client/records/merchant'
import { BaseWidgetController } from '../common/base-widget-controller'
import { closeOnEscape } from '../common/close-on-escape'
import { getMerchantLogo } from '../common/get-merchant-logo'
import { modals } from '../common/modal-service'
import type { Customer } from '../models/customer'
import { merchants } from '../models/merchants-service'
import { isSigningIn } from '../models/signing-in'
import { storeIdOf } from '../models/store-ids'
import { makeRoomForToasts } from '../pieces/room-for-toasts'
import { Skeleton } from '../pieces/skeleton'
import { WidgetHeader } from '../pieces/widget-header'
import { customerService } from '../shopper/customer-service'
import { loadForTap } from '../shopper/load-for-tap'
import { loginService } from '../shopper/login-service'
import { CustomerProfile } from '../shopper/profile/customer-profile'
import { showRefusal } from '../shopper/show-refusal'
import { inBackground } from '../tools/in-background'
import { latestOnly } from '../tools/latest-only'
import { runLater } from '../view/run-later'
import { answerProfileCalls } from './customer-profile-changes'
import { watchSession, withRetries } from './customer-profile-session'
import { LoginOrRegister } from './login-or-register'

const lists = () => import('./customer-profile-lists')

type Login = Parameters<WidgetCalls['CustomerProfile']['customerLogin']>[0]

/** In ms: if the merchant's page has not asked by then who is signed in, this page finds out by itself. */
const LOOKUP_DELAY = 3000

/**
 * The page in the account's panel on a merchant's site. It signs the shopper in and out, and holds her
 * profile: all other windows learn from this page who is signed in, and send it changes of the profile.
 */
export class CustomerProfileWidgetController extends BaseWidgetController<'CustomerProfile'> {
  private readonly shopper = customerService()
  private store: Partial<MerchantRecord> = {}
  /** The store's id, which is known before its record has loaded. */
  private storeId = ''
  private readonly supersedeStores = latestOnly()
  private signupMessage?: string
  /** Whether the panel stays open after the next sign-in. */
  private stayOpen = true
  /** The shopper and the store for which the store credit was loaded last. */
  private creditLoadedFor: { customer?: Customer | null; id?: string } = {}
  /** The shopper whose profile was shown before the last change. */
  private shownId?: string
  /** Finds out who is signed in. */
  private readonly findShopper = withRetries(async (merchantId?: string) => {
    const wasSigningIn = isSigningIn()
    const customer = await loginService().cookieLogin(merchantId || this.storeId)
    // The page with the sign-in was closed before it could tell the other tabs.
    if (customer && wasSigningIn) this.tellOtherTabs()
    // Another page may have asked her to sign in, and waits for that.
    if (customer && !this.stayOpen) this.completeSignIn(customer)
    return customer
  })
  private tellOtherTabs = () => {}

  override start() {
    super.start()
    closeOnEscape(this.close)
    makeRoomForToasts()
    this.shopper.onChange(customer => this.customerChanged(customer))
    answerProfileCalls(this)
    this.registerCall('setMerchant', async store => void this.setStore(store))
    this.registerCall('setSignupMessage', async text => {
      this.signupMessage = text
    })
    this.registerCall('loadFromCookie', async merchantId => {
      const customer = await this.findShopper(merchantId)
      // Other windows may have missed the last report that nobody is signed in.
      if (!customer) this.report()
      return asSent(customer) ?? undefined
    })
    this.registerCall('getCustomer', async () => this.report())
    this.registerCall('customerLogin', async login => this.prepareLogin(login))
    this.registerCall('customerLogout', () => this.logoutForPage())
    this.notifyReady()
    const findIfUnknown = () => this.shopper.whoIsIt() === 'not known yet' && this.findShopper()
    this.registerCall('opened', async () => void findIfUnknown())
    this.registerCall('closed', async () => {
      // The shopper has closed the panel without signing in: she no longer wants what needed the sign-in.
      this.stayOpen = true
    })
    runLater(LOOKUP_DELAY, findIfUnknown)
  }

  protected override watchSession() {
    this.tellOtherTabs = watchSession(() => this.findShopper())
  }

  /** Takes a store's record, or its id: then the record is loaded first. */
  private async setStore(store?: MerchantRecord | string) {
    if (!store) return
    const isLatest = this.supersedeStores()
    this.storeId = storeIdOf(store)
    const details = () => merchants().getMerchant(this.storeId)
    const record = typeof store === 'string' ? await details().catch(() => undefined) : store
    if (!record || !isLatest()) return
    this.store = record
    this.loadCredit()
  }

  private customerChanged(customer: Customer | null) {
    // An open form of the previous shopper would be saved for the next one. A guest who has just signed in
    // keeps what she has opened.
    if (this.shownId && customer?.id !== this.shownId) modals().hide()
    this.shownId = customer?.id
    this.loadCredit()
    this.report(customer)
  }

  private report(customer = this.shopper.getCustomer()) {
    inBackground(this.makeCall('customerChanged', asSent(customer)))
  }

  private loadCredit() {
    const { id } = this.store
    const customer = this.shopper.getCustomer()
    if (!id || !this.shopper.loggedIn()) return
    if (customer === this.creditLoadedFor.customer && id === this.creditLoadedFor.id) return
    this.creditLoadedFor = { customer, id }
    void this.shopper.getMerchantRelatedInfo({ id })
  }

  private prepareLogin(login?: Login) {
    if (login == null) return
    const { stayOpen, from } = typeof login === 'object' ? login : { stayOpen: login }
    if (!stayOpen) this.stayOpen = false
    if (!from) return
    tracker().trackView(`Requested login from ${from}`, 'loginRegister')
    // The page that asks does not know yet that the shopper is signed in.
    if (!this.stayOpen && this.shopper.loggedIn()) this.completeSignIn(this.shopper.getCustomer()!)
  }

  /**
   * Closes the panel if it was opened for this sign-in, and tells all windows. Merchants' pages rely on
   * the order of these calls: at `customerLoggedIn` the panel is closed, and they know the shopper.
   */
  private readonly completeSignIn = (customer: Customer) => {
    if (!this.stayOpen) this.close()
    this.stayOpen = true
    this.shopper.notifyChange()
    inBackground(this.makeCall('customerLoggedIn', asSent(customer)!))
    this.tellOtherTabs()
  }

  private readonly logout = async () => {
    if (!this.shopper.loggedIn()) return
    await showRefusal(this.shopper.logout())
    this.tellOtherTabs()
  }

  /** Answers at once. If the backend then fails, the panel opens: the shopper is still signed in. */
  private logoutForPage() {
    this.logout().catch(() => {
      this.shopper.notifyChange()
      inBackground(this.makeCall('openUs'))
    })
    tracker().trackView('Logout', 'logout')
    return this.makeCall('customerLoggedOut')
  }

  private readonly resetPassword = () =>
    loginService().forgotPassword(this.shopper.getCustomer()?.email, this.storeId)

  private readonly close = () => {
    inBackground(this.makeCall('closeUs'))
  }

  private trackScreen(title: 'Login' | 'Register') {
    tracker().trackView(title, title.toLowerCase())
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
        <div class="pm-content">{this.screen()}</div>
      </div>
    )
  }

  private screen() {
    switch (this.shopper.whoIsIt()) {
      case 'not known yet':
        return (
          <div class="pm-stack">
            <Skeleton lines={['60%', '100%', '85%']} />
          </div>
        )
      case 'nobody':
        return (
          <LoginOrRegister
            merchantId={this.storeId}
            logo={getMerchantLogo(this.store as MerchantRecord)}
            signupMessage={this.signupMessage}
            onLogin={this.completeSignIn}
            onTurn={this.trackScreen}
          />
        )
      case 'somebody':
        return (
          <CustomerProfile
            customer={this.shopper.getCustomer()!}
            merchant={this.store as MerchantRecord}
            onResetPassword={this.resetPassword}
            onLogout={this.logout}
            onShowAddresses={async () => (await loadForTap(lists))?.showAddresses()}
            onShowCreditCards={async () => (await loadForTap(lists))?.showCreditCards()}
          />
        )
    }
  }
}

/** Other windows get the customer's data without her methods. */
function asSent(customer: Customer | null) {
  return customer as RemoteCustomer | null
}
