import { tracker } from '../../bridge/analytics/analytics-dispatcher'
import { failureText } from '../../client/failure-text'
import { messages } from '../../common/message-service'
import type { Customer } from '../../models/customer'
import { withTimeout } from '../../tools/with-timeout'
import { customerService } from '../customer-service'
import { loadSignUpDetails } from './sign-up-reason'

export type SignUpStep = 'password' | 'phone' | 'code'

export interface SignUpHost {
  merchantId?: string
  onRegister(customer: Customer): void
  onClose(): void
}

/** Another window keeps what she typed before; one that stays silent must not keep the form away. */
const MEMORY = 500
const UNITED_STATES = '1'

/** What analytics calls a try that failed: merchants have both names in their reports. */
type Failed = [event: string, exception: string]

/** What she types of herself, from the first field until she has an account. */
export class SignUp {
  /** None until it is known which way she comes. */
  step?: SignUpStep
  name = ''
  email = ''
  phone = ''
  password = ''
  repetition = ''
  code = ''
  /** The e-mail or the phone number that she tried to sign in with. */
  unknownLogin: { email?: string; phone?: string } = {}
  /** Why the last try came to nothing, until something is changed. */
  refusal?: string
  private wasCodeSent = false

  constructor(private readonly host: () => SignUpHost) {}

  async start() {
    const { reason, email, phone } = (await withTimeout(MEMORY, loadSignUpDetails())) ?? {}
    this.email = email ?? ''
    this.phone = phone ?? ''
    this.unknownLogin = {
      email: reason === 'email_login' ? email : undefined,
      phone: reason === 'phone_login' ? phone : undefined,
    }
    this.showStep(reason === 'phone_login' ? 'phone' : 'password')
  }

  showStep(step: SignUpStep) {
    this.step = step
    this.refusal = undefined
  }

  set(
    typed: Partial<Pick<SignUp, 'name' | 'email' | 'phone' | 'password' | 'repetition' | 'code'>>,
  ) {
    Object.assign(this, typed)
    this.refusal = undefined
  }

  async register() {
    // A phone number that she once tried to sign in with does not show here, and may be another's.
    const { name, email, password, repetition: password_confirmation } = this
    const user = { name: name.trim(), email, password, password_confirmation }
    await this.finish('Password', ['register with password failed', 'register with password'], () =>
      customerService().createUser(user, this.merchantId),
    )
  }

  async sendCode() {
    this.set({ code: '' })
    const isSent = await this.attempt(['init token failed', 'init token failed'], () =>
      customerService().initTokenUser(this.phoneUser),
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
    await this.finish('Token', ['Token register failed', 'token register failed'], () =>
      customerService().createUserWithToken(this.phoneUser, this.code, this.merchantId),
    )
  }

  private get merchantId() {
    return this.host().merchantId ?? ''
  }

  private get phoneUser() {
    const { name, email, phone: phone_number } = this
    return { name: name.trim(), email, phone_number, country_code: UNITED_STATES }
  }

  private async finish(way: string, failed: Failed, signUp: () => Promise<Customer | null>) {
    let customer: Customer | null = null
    const isIn = await this.attempt(failed, async () => {
      customer = await signUp()
    })
    if (!isIn) return
    tracker().trackEvent('Customer', 'Register', way)
    this.set({ password: '', repetition: '', code: '' })
    if (customer) this.host().onRegister(customer)
  }

  private async attempt(
    [event, exception]: Failed,
    work: () => Promise<unknown>,
  ): Promise<boolean> {
    this.refusal = undefined
    try {
      await work()
      return true
    } catch (failure) {
      this.refusal = failureText(failure)
      messages().error(failure)
      tracker().trackEvent('Customer', 'Register', `${event}: ${this.refusal}`)
      tracker().trackException(`${exception}: ${this.refusal}`)
      return false
    }
  }
}
