import { tracker } from '../../bridge/analytics/analytics-dispatcher'
import { failureText } from '../../client/failure-text'
import { messages } from '../../common/message-service'
import type { Customer } from '../../models/customer'
import { waitAtMost } from '../../tools/wait-at-most'
import { customerService } from '../customer-service'
import { loadSignUpDetails } from './sign-up-reason'

export type SignUpStep = 'password' | 'phone' | 'code'

/** What the sign-up needs from the page around it. */
export interface SignUpPage {
  merchantId?: string
  onRegister(customer: Customer): void
  onClose(): void
}

/** How long the form waits for the texts typed at the sign-in: the merchant's page may never send them. */
const STORAGE_TIMEOUT_MS = 500
const US_CALLING_CODE = '1'

/** Analytics gets each failed step twice, as an event and as an error, with these two texts. */
const FAILURE_REPORTS = {
  register: ['register with password failed', 'register with password'],
  sendCode: ['init token failed', 'init token failed'],
  registerWithCode: ['Token register failed', 'token register failed'],
} as const

/** State of the sign-up screen: the current step, and what the shopper has typed. */
export class SignUpState {
  /** Undefined until `start` has loaded what the shopper has typed at the sign-in. */
  step?: SignUpStep
  name = ''
  email = ''
  phone = ''
  password = ''
  passwordConfirmation = ''
  code = ''
  /** The email or phone number with which the shopper tried to sign in, and which has no account. */
  loginWithoutAccount: { email?: string; phone?: string } = {}
  /** Why the last try to sign up failed. Editing a field removes this text. */
  errorText?: string
  private wasCodeSent = false

  constructor(private readonly page: () => SignUpPage) {}

  /**
   * Fills the form with what the shopper has typed at the sign-in, and shows the first step. What the shopper has
   * typed in this form itself stays, unless the sign-in has just found no account for another email or phone number.
   */
  async start() {
    const { reason, email, phone } =
      (await waitAtMost(STORAGE_TIMEOUT_MS, loadSignUpDetails())) ?? {}
    this.email = (reason === 'email_login' ? email : this.email || email) ?? ''
    this.phone = (reason === 'phone_login' ? phone : this.phone || phone) ?? ''
    this.loginWithoutAccount = {
      email: reason === 'email_login' ? email : undefined,
      phone: reason === 'phone_login' ? phone : undefined,
    }
    this.showStep(reason === 'phone_login' ? 'phone' : 'password')
  }

  showStep(step: SignUpStep) {
    this.step = step
    this.errorText = undefined
  }

  setFields(
    typed: Partial<
      Pick<SignUpState, 'name' | 'email' | 'phone' | 'password' | 'passwordConfirmation' | 'code'>
    >,
  ) {
    Object.assign(this, typed)
    this.errorText = undefined
  }

  async register() {
    // `phone` isn't sent, because this step doesn't show it: the number may have been typed by another person
    // who tried to sign in on this device.
    const { name, email, password, passwordConfirmation: password_confirmation } = this
    const user = { name: name.trim(), email, password, password_confirmation }
    await this.createAccount('Password', 'register', () =>
      customerService().createUser(user, this.merchantId),
    )
  }

  async sendCode() {
    this.setFields({ code: '' })
    const isSent = await this.runAndReport('sendCode', () =>
      customerService().initTokenUser(this.userWithoutPassword),
    )
    if (!isSent) return
    tracker().trackEvent('Customer', 'Register', 'Init token')
    this.showStep('code')
    if (this.wasCodeSent) {
      tracker().trackEvent('Customer', 'Register', 'init token retry')
      messages().success('We have sent you another sms')
    }
    this.wasCodeSent = true
  }

  async registerWithCode() {
    await this.createAccount('Token', 'registerWithCode', () =>
      customerService().createUserWithToken(this.userWithoutPassword, this.code, this.merchantId),
    )
  }

  private get merchantId() {
    return this.page().merchantId ?? ''
  }

  /** The data for an account without a password, whose owner signs in with codes by text message. */
  private get userWithoutPassword() {
    const { name, email, phone: phone_number } = this
    return { name: name.trim(), email, phone_number, country_code: US_CALLING_CODE }
  }

  private async createAccount(
    method: 'Password' | 'Token',
    step: keyof typeof FAILURE_REPORTS,
    signUp: () => Promise<Customer | null>,
  ) {
    let customer: Customer | null = null
    const isSignedUp = await this.runAndReport(step, async () => {
      customer = await signUp()
    })
    if (!isSignedUp) return
    tracker().trackEvent('Customer', 'Register', method)
    this.setFields({ password: '', passwordConfirmation: '', code: '' })
    if (customer) this.page().onRegister(customer)
  }

  /** Returns whether `work` has succeeded. A failure is shown to the shopper and reported to analytics. */
  private async runAndReport(
    step: keyof typeof FAILURE_REPORTS,
    work: () => Promise<unknown>,
  ): Promise<boolean> {
    this.errorText = undefined
    try {
      await work()
      return true
    } catch (failure) {
      this.errorText = failureText(failure)
      messages().failure(failure)
      const [event, exception] = FAILURE_REPORTS[step]
      tracker().trackEvent('Customer', 'Register', event)
      tracker().trackException(exception)
      return false
    }
  }
}
