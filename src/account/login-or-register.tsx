import { Component } from 'preact'
import type { Customer } from '../models/customer'
import { onShopperChange } from '../models/on-shopper-change'
import { openPopup } from '../pieces/popup'
import { StepBack } from '../pieces/step-back'
import { customerService } from '../shopper/customer-service'
import { loginService } from '../shopper/login-service'
import { CustomerLogin } from '../shopper/sign-in/customer-login'
import { CustomerRegister } from '../shopper/sign-up/customer-register'

interface LoginOrRegisterProps {
  merchantId?: string
  logo?: string
  /** The store's text above the buttons of the sign-in form, as markup. */
  signupMessage?: string
  /** Called with the shopper who has signed in or up. */
  onLogin(customer: Customer): void
  /** Called when the shopper goes from the sign-in to the sign-up, or back. */
  onSwitch?(to: 'Login' | 'Register'): void
}

/** The form with which a shopper signs in to their account, or creates an account. */
export class LoginOrRegister extends Component<LoginOrRegisterProps> {
  private isSigningUp = false

  private readonly showSignUp = () => this.switchTo('Register')
  private readonly showSignIn = () => this.switchTo('Login')

  private switchTo(to: 'Login' | 'Register') {
    this.isSigningUp = to === 'Register'
    this.props.onSwitch?.(to)
  }

  render({ merchantId, logo, signupMessage, onLogin }: LoginOrRegisterProps) {
    const storeProps = { merchantId, logo }
    if (this.isSigningUp)
      return (
        <>
          <CustomerRegister {...storeProps} onRegister={onLogin} onClose={this.showSignIn} />
          <StepBack onBack={this.showSignIn} />
        </>
      )
    return (
      <CustomerLogin
        {...storeProps}
        signupMessage={signupMessage}
        onLogin={onLogin}
        onGoToRegister={this.showSignUp}
      />
    )
  }
}

/**
 * The sign-in form in a pop-up. It closes by itself if the shopper signs in elsewhere, for example in another
 * tab.
 */
class LoginPopup extends Component<{ merchantId: string; onLogin(customer: Customer): void }> {
  private stopListening = () => {}

  override componentDidMount() {
    this.stopListening = onShopperChange(() => void this.finishIfSignedInElsewhere())
  }

  override componentWillUnmount() {
    this.stopListening()
  }

  private async finishIfSignedInElsewhere() {
    const { merchantId, onLogin } = this.props
    // After a sign-in in this window, the form stays open: the shopper may still have to enter their name.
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

/** Asks the shopper to sign in, in a pop-up over the page. Rejects without a reason if they cancel. */
export async function initiateLogin(merchantId: string): Promise<Customer> {
  const { classList } = document.body
  classList.add('customer-login-popup-visible')
  const customer = await openPopup<Customer>({
    title: 'Login to Continue',
    cssClass: 'customer-login-popup',
    message: settle => <LoginPopup merchantId={merchantId} onLogin={settle} />,
    buttons: [{ text: 'Cancel', type: 'button-stable' }],
  })
  classList.remove('customer-login-popup-visible')
  return customer ?? Promise.reject()
}
