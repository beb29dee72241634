import { Component } from 'preact'
import { orvix } from '../../../src/client/orvix'
import { storage } from '../../../src/common/storage-service'
import { Skeleton } from '../../../src/pieces/skeleton'
import { customerService } from '../../../src/shopper/customer-service'
import { loginService } from '../../../src/shopper/login-service'
import { CustomerLogin } from '../../../src/shopper/sign-in/customer-login'
import { CustomerRegister } from '../../../src/shopper/sign-up/customer-register'
import { unheard } from '../../../src/tools/unheard'
import { mount } from '../../../src/view/refresh'
import { PROVIDENCE } from '../../backend/shop/stores'
import { Faults } from '../outside/faults'
import { ColorSwitch } from './gallery/color-switch'

orvix().setAPIHostByOrigin('http://127.0.0.1:3001')
storage().initWebMobile()

const STORE = { merchantId: PROVIDENCE, logo: '/gallery/shelves.svg' }

/** A shopper's way into her account and through it, as a store's panel shows it. */
class ShopperPage extends Component {
  private isNew = false

  override componentDidMount() {
    unheard(loginService().cookieLogin(PROVIDENCE))
  }

  render() {
    return (
      <main class="gallery">
        <div class="gallery-head">
          <h1>The shopper</h1>
          <ColorSwitch />
        </div>
        <div class="gallery-panel">{this.panel()}</div>
        <Faults />
      </main>
    )
  }

  private readonly enter = () => {
    this.isNew = false
  }

  private panel() {
    switch (customerService().whoIsIt()) {
      case 'not known yet':
        return <Skeleton picture lines={['60%', '100%', '100%']} />
      case 'nobody':
        return this.isNew ? (
          <CustomerRegister {...STORE} onRegister={this.enter} onClose={this.enter} />
        ) : (
          <CustomerLogin
            {...STORE}
            signupMessage="Ten percent off your first order with the code <b>WELCOME10</b>."
            onLogin={this.enter}
            onGoToRegister={() => {
              this.isNew = true
            }}
          />
        )
      case 'somebody':
        return (
          <p>
            {customerService().getCustomer()?.name}{' '}
            <button type="button" onClick={() => customerService().logout()}>
              Log out
            </button>
          </p>
        )
    }
  }
}

mount(ShopperPage, document.getElementById('shopper')!)
