import { tracker } from '../../bridge/analytics/analytics-dispatcher'
import { messages } from '../../common/message-service'
import type { Customer } from '../../models/customer'
import type { SignInData } from '../../models/sign-in'
import { LatestOnly } from '../../tools/latest-only'
import type { PublicText } from '../../tools/public-text'
import { settings } from '../../tools/settings'
import { loginService } from '../login-service'
import { refusalText } from '../refusal'
import { type SignUpReason, saveSignUpDetails } from '../sign-up/sign-up-reason'

/** Each step of the sign-in asks one question. In the step 'methods' the shopper chooses how to sign in. */
export type SignInStep = 'methods' | 'email' | 'password' | 'phone' | 'code'

/** What the sign-in needs from the page around it. */
export interface SignInPage {
  /** The store at which the shopper signs in. */
  merchantId?: string
  onLogin(customer: Customer): void
  onGoToRegister(): void
}

/** State of the sign-in screen: the current step, and what the shopper has typed. */
export class SignInState {
  step: SignInStep = 'methods'
  email = ''
  password = ''
  phone = ''
  code = ''
  /** Why the backend has refused the last sign-in. */
  errorText?: string
  /** Ignores answers that arrive after the shopper has gone to another step. */
  private readonly latestRequest = new LatestOnly()

  constructor(private readonly page: () => SignInPage) {}

  showStep(step: SignInStep) {
    this.latestRequest.ignorePending()
    this.step = step
    this.errorText = undefined
  }

  setPassword(password: string) {
    this.password = password
    this.errorText = undefined
  }

  setCode(code: string) {
    this.code = code
    this.errorText = undefined
  }

  /** Goes on to the password if there is an account with the typed email, or else to the sign-up. */
  async continueWithEmail() {
    const { email } = this
    const isSameStep = this.latestRequest.start()
    const hasAccount = await loginService().hasAccount({ email })
    if (!isSameStep()) return
    if (hasAccount) this.showStep('password')
    if (hasAccount === false) this.goToSignUp('email_login')
  }

  /** Sends a code if there is an account with the typed phone number. Otherwise goes on to the sign-up. */
  async continueWithPhone() {
    this.code = ''
    const isSameStep = this.latestRequest.start()
    const hasAccount = await loginService().hasAccount({ phone_number: this.phone })
    if (!isSameStep()) return
    if (hasAccount) await this.sendCode()
    if (hasAccount === false) this.goToSignUp('phone_login')
  }

  async sendCode(again = false) {
    this.setCode('')
    const isSameStep = this.latestRequest.start()
    const isSent = await loginService().sendLoginToken({ phone_number: this.phone }, again)
    if (isSent && isSameStep()) this.showStep('code')
  }

  async signInWithPassword() {
    const { email, password } = this
    await this.signInWith('user', { email, password }, 'Password')
  }

  async signInWithCode() {
    const { phone: phone_number, code: token, merchantId } = this
    await this.runSignIn(() => loginService().loginWithToken({ phone_number, token }, merchantId))
  }

  /** Signs in with a password, or with the answer of a social network. */
  async signInWith<Kind extends Exclude<keyof SignInData, 'token'>>(
    kind: Kind,
    credentials: SignInData[Kind],
    name: string,
  ) {
    await this.runSignIn(async () => {
      const { bundleId } = settings
      const customer = await loginService().loginWith(kind, credentials, this.merchantId, bundleId)
      tracker().trackEvent('Customer', 'Login', name as PublicText)
      return customer
    })
  }

  forgotPassword() {
    return loginService().forgotPassword(this.email, this.merchantId)
  }

  goToSignUp(reason: SignUpReason) {
    const { email, phone } = this
    saveSignUpDetails({
      reason,
      email: reason === 'email_login' ? email : undefined,
      phone: reason === 'phone_login' ? phone : undefined,
    })
    this.page().onGoToRegister()
  }

  private get merchantId() {
    return this.page().merchantId ?? ''
  }

  private async runSignIn(signIn: () => Promise<Customer | null>) {
    this.errorText = undefined
    let customer: Customer | null
    try {
      customer = await signIn()
    } catch (failure) {
      // The login service has shown this text in a message that soon disappears. The form keeps showing it.
      this.errorText = refusalText(failure)
      return
    }
    messages().closeLastError()
    this.password = ''
    this.code = ''
    this.showStep('methods')
    if (customer) this.page().onLogin(customer)
  }
}
