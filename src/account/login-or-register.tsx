import { Component } from 'preact'
import type { Customer } from '../models/customer'
import { onShopperChange } from '../models/on-shopper-change'
import { openPopup } from '../pieces/popup'
import { customerService } from '../shopper/customer-service'
import { loginService } from '../shopper/login-service'
import { CustomerLogin } from '../shopper/sign-in/customer-login'
import { CustomerRegister } from '../shopper/sign-up/customer-register'

interface LoginOrRegisterProps {
  merchantId?: string
  logo?: string
  signupMessage?: string
  /** Called with whoever has signed in or up. */
  onLogin(customer: Customer): void
  /** Told when the shopper turns to the other of the two. */
  onTurn?(to: 'Login' | 'Register'): void
}

/** Lets a shopper in: with her account, or with a new one. */
export class LoginOrRegister extends Component<LoginOrRegisterProps> {
  private isNew = false

  private readonly register = () => this.turn('Register')
  private readonly login = () => this.turn('Login')

  private turn(to: 'Login' | 'Register') {
    this.isNew = to === 'Register'
    this.props.onTurn?.(to)
  }

  render({ merchantId, logo, signupMessage, onLogin }: LoginOrRegisterProps) {
    const store = { merchantId, logo }
    if (this.isNew) return <CustomerRegister {...store} onRegister={onLogin} onClose={this.login} />
    return (
      <CustomerLogin
        {...store}
        signupMessage={signupMessage}
        onLogin={onLogin}
        onGoToRegister={this.register}
      />
    )
  }
}

/** Whoever signs in beside it, in the account's panel, need not do so again. */
class LoginPopup extends Component<{ merchantId: string; onLogin(customer: Customer): void }> {
  private stopWatching = () => {}

  override componentDidMount() {
    this.stopWatching = onShopperChange(() => void this.look())
  }

  override componentWillUnmount() {
    this.stopWatching()
  }

  private async look() {
    const { merchantId, onLogin } = this.props
    // Who signs in here may be asked for her name first.
    if (customerService().loggedIn()) return
    const customer = await loginService()
      .cookieLogin(merchantId)
      .catch(() => null)
    if (customer) onLogin(customer)
  }

  render({ merchantId, onLogin }: LoginPopup['props']) {
    return <LoginOrRegister merchantId={merchantId} onLogin={onLogin} />
  }
}

/**
 * Asks for a sign-in over a page that is about to sell something. Fails without a reason when the
 * shopper gives up.
 */
export async function initiateLogin(merchantId: string): Promise<Customer> {
  const { classList } = document.body
  classList.add('customer-login-popup-visible')
  const customer = await openPopup<Customer>({
    title: 'Login to Continue',
    css: 'customer-login-popup',
    message: settle => <LoginPopup merchantId={merchantId} onLogin={settle} />,
    buttons: [{ text: 'Cancel', type: 'button-stable' }],
  })
  classList.remove('customer-login-popup-visible')
  return customer ?? Promise.reject()
}
