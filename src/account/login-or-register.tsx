import { Component } from 'preact'
import type { Customer } from '../models/customer'
import { onShopperChange } from '../models/on-shopper-change'
import { openPopup } from '../pieces/popup'
import { StepBack } from '../pieces/step-back'
import { customerService } from '../shopper/customer-service'
import { loginService } from '../shopper/login-service'
import { CustomerLogin, SignInStepsBack } from '../shopper/sign-in/customer-login'
import { SignInState } from '../shopper/sign-in/sign-in-state'
import { CustomerRegister } from '../shopper/sign-up/customer-register'
import { SignUpState } from '../shopper/sign-up/sign-up-state'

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

  // These keep what the shopper has typed in one form while the other form shows.
  private readonly signInState = new SignInState(() => this.signInProps)
  private readonly signUpState = new SignUpState(() => this.signUpProps)

  private get signInProps() {
    const { merchantId, onLogin } = this.props
    return { merchantId, onLogin, onGoToRegister: this.showSignUp }
  }

  private get signUpProps() {
    const { merchantId, onLogin } = this.props
    return { merchantId, onRegister: onLogin, onClose: this.showSignIn }
  }

  private switchTo(to: 'Login' | 'Register') {
    this.isSigningUp = to === 'Register'
    this.props.onSwitch?.(to)
  }

  render({ logo, signupMessage }: LoginOrRegisterProps) {
    const { signInState, signUpState } = this
    if (this.isSigningUp)
      return (
        <>
          <CustomerRegister {...this.signUpProps} logo={logo} signUpState={signUpState} />
          <SignInStepsBack signInState={signInState} />
          <StepBack onBack={this.showSignIn} />
        </>
      )
    return (
      <CustomerLogin
        {...this.signInProps}
        logo={logo}
        signupMessage={signupMessage}
        signInState={signInState}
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
