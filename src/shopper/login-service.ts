import { tracker } from '../bridge/analytics/analytics-dispatcher'
import { succeeded } from '../client/api-result'
import { failureText } from '../client/failure-text'
import { orvix } from '../client/orvix'
import { messages } from '../common/message-service'
import { Customer } from '../models/customer'
import { recognizeShopper } from '../models/recognized-shopper'
import type { SignInData } from '../models/sign-in'
import { runSignIn } from '../models/sign-in-lock'
import { isBlank } from '../tools/is-blank'
import { lazyService } from '../tools/lazy-service'
import { sameId } from '../tools/same-id'
import { customerService } from './customer-service'
import { requireCookies } from './require-cookies'
import { withSpinner } from './with-spinner'

/** Shown when something fails at the sign-in and the backend gives no reason. */
const TOKEN_REQUEST_ERROR =
  "Seems like we're having problem right now, please try to use other login options."

/**
 * Signs shoppers in with a password, a code, a social network or the browser's cookies, and passes the
 * customer to `customerService()`. If a sign-in fails, the caller gets the error, and the shopper sees a
 * message, except after `cookieLogin`.
 */
export class LoginService {
  /**
   * `openSystemDownScreen` tells the shopper that the backend doesn't answer. Only the phone app has such a
   * screen.
   */
  constructor(private readonly openSystemDownScreen = () => {}) {}

  async loginWith<Kind extends keyof SignInData>(
    kind: Kind,
    credentials: SignInData[Kind],
    merchantId: string,
    packageName?: string,
  ): Promise<Customer | null> {
    try {
      await requireCookies()
      const customer = await withSpinner(() =>
        runSignIn(() => Customer.logIn(kind, credentials, merchantId, packageName)),
      )
      return customerService().customerLoggedIn(customer, kind)
    } catch (failure) {
      if (isBlank(failure) && !(failure instanceof Error)) {
        const kindText = kind === 'token' ? 'token login' : 'login'
        console.error(`Tried to ${kindText}. Got no or invalid response.`)
        this.openSystemDownScreen()
      }
      messages().failure(failure, kind === 'token' ? signInErrorText(failure) : undefined)
      throw failure
    }
  }

  /** Signs in with the code (`token`) from a text message. */
  async loginWithToken(user: SignInData['token'], merchantId: string): Promise<Customer | null> {
    const customer = await this.loginWith('token', user, merchantId)
    tracker().trackEvent('Customer', 'Login', 'Token')
    return customer
  }

  /**
   * Signs the shopper in with the login cookies of an earlier visit. If that fails, the promise rejects, but
   * the shopper sees no message. If somebody signs in or out or changes the account meanwhile, also in another tab,
   * asks the backend again.
   */
  async cookieLogin(merchantId: string): Promise<Customer | null> {
    const shopper = customerService()
    const customerBefore = shopper.getCustomer()
    const { changeCount } = shopper
    const isOutdated = () => shopper.changeCount !== changeCount
    try {
      const customer = await recognizeShopper(() => Customer.fromCookie(merchantId))
      if (isOutdated()) return this.cookieLogin(merchantId)
      if (customerBefore?.id && sameId(customerBefore.id, customer.id)) {
        customerBefore.updateFrom(customer)
        return shopper.customerLoggedIn(customerBefore, 'cookie')
      }
      console.debug('Customer was logged in using cookie')
      tracker().trackEvent('Customer', 'Login', 'Cookie')
      return shopper.customerLoggedIn(customer, 'cookie')
    } catch (failure) {
      if (isOutdated()) return this.cookieLogin(merchantId)
      // The failure is null if the browser has no login cookies. Any other failure, like a lost answer, must
      // not sign the shopper out.
      const isGuest = failure === null || !shopper.loggedIn()
      if (isGuest) shopper.markSignedOut()
      throw failure
    }
  }

  /**
   * Sends the shopper a text message with a code for the sign-in, and returns whether that worked. If `again`
   * is true, the shopper sees a confirmation.
   */
  async sendLoginToken(user: { phone_number: string }, again = false): Promise<boolean> {
    try {
      const confirmation = await withSpinner(async () => Customer.sendLoginToken(user))
      if (again && confirmation) messages().success(confirmation)
      return true
    } catch (failure) {
      messages().failure(failure, signInErrorText(failure))
      return false
    }
  }

  /** Whether this email or phone number has an account. Undefined if the backend didn't say. */
  async hasAccount(user: { email?: string; phone_number?: string }): Promise<boolean | undefined> {
    try {
      const answer = await withSpinner(() =>
        orvix().signUpAvailability(user.email, user.phone_number),
      )
      if (answer.data) return !answer.data.sign_up_availability
      throw answer
    } catch (failure) {
      messages().failure(failure, signInErrorText(failure))
    }
  }

  /** Sends the shopper an email with a link for a new password. Returns whether that worked. */
  async forgotPassword(email: string | undefined, merchantId: string): Promise<boolean> {
    if (!email) {
      messages().error('Please enter your email address')
      return false
    }
    try {
      const answer = await Customer.forgotPassword(email, merchantId)
      if (!succeeded(answer)) throw answer
      messages().success(String(answer.data ?? ''))
      return true
    } catch (failure) {
      messages().failure(failure)
      return false
    }
  }
}

export const loginService = lazyService(() => new LoginService())

function signInErrorText(failure: unknown): string {
  const hasReason =
    typeof failure === 'string' ||
    ['errors', 'description', 'message'].some(field => Object(failure)[field])
  return hasReason ? failureText(failure) : TOKEN_REQUEST_ERROR
}
