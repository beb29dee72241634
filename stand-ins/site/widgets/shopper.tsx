/*
 * Shows one store's shopper panel on a gallery page. When mounted, the page tries a sign-in by
 * cookie and loads the store's details, neither waiting for the other. At each render the customer
 * service says who the shopper is, and the panel answers with a placeholder, a login or register
 * form, or the profile. The address and card lists open from the heading's buttons and from the
 * profile.
 */
import { Component } from 'preact'
import { orvix } from '../../../src/client/orvix'
import type { MerchantRecord } from '../../../src/client/records/merchant'
import { storage } from '../../../src/common/storage-service'
import { Skeleton } from '../../../src/pieces/skeleton'
import { customerService } from '../../../src/shopper/customer-service'
import { loginService } from '../../../src/shopper/login-service'
import { CustomerProfile } from '../../../src/shopper/profile/customer-profile'
import { CustomerLogin } from '../../../src/shopper/sign-in/customer-login'
import { CustomerRegister } from '../../../src/shopper/sign-up/customer-register'
import { unheard } from '../../../src/tools/unheard'
import { mount } from '../../../src/view/refresh'
import { PROVIDENCE } from '../../backend/shop/stores'
import { Faults } from '../outside/faults'
import { ColorSwitch } from './gallery/color-switch'
import { showAddresses, showCards } from './shopper/lists'

// This has to come before the mount at the end of the module, because mounting already requests
// the store's details.
orvix().setAPIHostByOrigin('http://127.0.0.1:3001')
storage().initWebMobile()
const shopper = customerService()

const STORE = { merchantId: PROVIDENCE, logo: '/gallery/shelves.svg' }

/** A shopper's way into her account and through it, as a store's panel shows it. */
class ShopperPage extends Component {
  /**
   * Chooses between the two forms for a shopper who is not signed in, and has no effect in the
   * panel's other states.
   */
  private isNew = false

  override componentDidMount() {
    unheard(loginService().cookieLogin(PROVIDENCE))
    unheard(this.loadStore())
  }

  render() {
    return (
      <main class="gallery">
        <div class="gallery-head">
          <h1>The shopper</h1>
          <ColorSwitch />
          {shopper.loggedIn() && (
            <>
              <button type="button" class="button-stable" onClick={() => showAddresses('Payment')}>
                Deliver to
              </button>
              <button type="button" class="button-stable" onClick={() => showAddresses('Billing')}>
                Bill to
              </button>
            </>
          )}
        </div>
        <div class="gallery-panel">{this.panel()}</div>
        <Faults />
      </main>
    )
  }

  /** What every store's page tells the panel. */
  private async loadStore() {
    const { data } = await orvix().merchants.getDetails(PROVIDENCE)
    // Without a merchant in the answer, the customer service keeps whatever merchant it had.
    if (data?.merchant) shopper.setMerchant(data.merchant)
  }

  /**
   * An arrow function keeps `this` when the forms call it as a plain callback. It serves a
   * finished login, a finished registration and a closed register form. Clearing the flag also
   * matters later: after a logout the panel starts with the login form again, not with the
   * register form.
   */
  private readonly enter = () => {
    this.isNew = false
  }

  private panel() {
    switch (shopper.whoIsIt()) {
      case 'not known yet':
        return <Skeleton picture lines={['60%', '100%', '100%']} />
      case 'nobody':
        return this.isNew ? (
          <CustomerRegister {...STORE} onRegister={this.enter} onClose={this.enter} />
        ) : (
          <CustomerLogin
            {...STORE}
            signupMessage="Ten percent off your first order with the code <b>WELCOME10</b>."
            allowAppleLogin
            onLogin={this.enter}
            onGoToRegister={() => {
              this.isNew = true
            }}
          />
        )
      // Only here may the profile take the customer as present, since the assertion below checks
      // nothing at run time. A new answer from `whoIsIt` needs its own case, or the panel stays
      // empty.
      case 'somebody':
        return (
          <CustomerProfile
            customer={shopper.getCustomer()!}
            merchant={shopper.getCurrentMerchant() as MerchantRecord}
            onResetPassword={() =>
              loginService().forgotPassword(shopper.getCustomer()?.email, PROVIDENCE)
            }
            onLogout={() => shopper.logout()}
            onShowAddresses={() => showAddresses('Profile')}
            onShowCreditCards={() => showCards()}
          />
        )
    }
  }
}

mount(ShopperPage, document.getElementById('shopper')!)
