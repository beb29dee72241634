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

/** How long the merchant's page may take to ask who is signed in, before this page looks by itself. */
const PATIENCE = 3000

/**
 * The account panel of a merchant's site. It signs the shopper in and out, and owns her: all other
 * windows learn from here who she is, and ask here for her changes.
 */
export class CustomerProfileWidgetController extends BaseWidgetController<'CustomerProfile'> {
  private readonly shopper = customerService()
  private store: Partial<MerchantRecord> = {}
  /** At which store she is looked for, while its record is still on its way. */
  private storeId = ''
  private readonly stores = latestOnly()
  private signupMessage?: string
  /** Whether the panel stays after the next sign-in. */
  private stayOpen = true
  /** Whose credit has been asked for, and at which store. */
  private credited: { customer?: Customer | null; id?: string } = {}
  /** Whose profile it was before the last change. */
  private shownId?: string
  /** Finds out who is signed in. */
  private readonly look = withRetries(async (merchantId?: string) => {
    const wasSigningIn = isSigningIn()
    const customer = await loginService().cookieLogin(merchantId || this.storeId)
    // Her last page was left before it could tell the other tabs how that ended.
    if (customer && wasSigningIn) this.tellOtherTabs()
    // Meanwhile she may have been asked to sign in, and waits to go on.
    if (customer && !this.stayOpen) this.enter(customer)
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
      const customer = await this.look(merchantId)
      // Whoever waits for that may have started too late to hear it.
      if (!customer) this.report()
      return asSent(customer) ?? undefined
    })
    this.registerCall('getCustomer', async () => this.report())
    this.registerCall('customerLogin', async login => this.prepareLogin(login))
    this.registerCall('customerLogout', () => this.logoutElsewhere())
    this.notifyReady()
    const lookByItself = () => this.shopper.whoIsIt() === 'not known yet' && this.look()
    this.registerCall('opened', async () => void lookByItself())
    this.registerCall('closed', async () => {
      // Whoever closes the panel without signing in has turned away from what asked for it.
      this.stayOpen = true
    })
    runLater(PATIENCE, lookByItself)
  }

  protected override watchSession() {
    this.tellOtherTabs = watchSession(() => this.look())
  }

  /** A store without its record is shown as soon as that has come; without one all stays as it is. */
  private async setStore(store?: MerchantRecord | string) {
    if (!store) return
    const isLatest = this.stores()
    this.storeId = storeIdOf(store)
    const details = () => merchants().getMerchant(this.storeId)
    const record = typeof store === 'string' ? await details().catch(() => undefined) : store
    if (!record || !isLatest()) return
    this.store = record
    this.loadCredit()
  }

  private customerChanged(customer: Customer | null) {
    // What lies over the profile is hers, and would be saved for whoever is in now. Who has just signed
    // in may have opened something before this is heard.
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
    if (customer === this.credited.customer && id === this.credited.id) return
    this.credited = { customer, id }
    void this.shopper.getMerchantRelatedInfo({ id })
  }

  private prepareLogin(login?: Login) {
    if (login == null) return
    const { stayOpen, from } = typeof login === 'object' ? login : { stayOpen: login }
    if (!stayOpen) this.stayOpen = false
    if (!from) return
    tracker().trackView(`Requested login from ${from}`, 'loginRegister')
    // Whoever asks has not heard yet that she is in.
    if (!this.stayOpen && this.shopper.loggedIn()) this.enter(this.shopper.getCustomer()!)
  }

  /** Merchants' pages count on this order: whom they send on finds the panel closed, and is known. */
  private readonly enter = (customer: Customer) => {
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

  /** Nobody waits for the backend. When it fails, the panel opens again and says that she is still in. */
  private logoutElsewhere() {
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

  private turned(title: 'Login' | 'Register') {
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
            onLogin={this.enter}
            onTurn={this.turned}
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

/** Only her data crosses windows; what can be done with it stays. */
function asSent(customer: Customer | null) {
  return customer as RemoteCustomer | null
}
