import { tracker } from '../bridge/analytics/analytics-dispatcher'
import { succeeded } from '../client/api-result'
import { failureText } from '../client/failure-text'
import { orvix } from '../client/orvix'
import { messages } from '../common/message-service'
import { Customer } from '../models/customer'
import type { SignInData } from '../models/sign-in'
import { markSignInDone, runSignIn } from '../models/signing-in'
import { isBlank } from '../tools/is-blank'
import { service } from '../tools/service'
import { customerService } from './customer-service'
import { requireCookies } from './require-cookies'
import { withSpinner } from './with-spinner'

/** For a refusal that gives no reason. */
const TOKEN_REQUEST_ERROR =
  "Seems like we're having problem right now, please try to use other login options."

/**
 * Signs shoppers in, by every kind. Whoever signed in is handed to the window's customer service;
 * what went wrong is said here, and the caller learns of it as well.
 */
export class LoginService {
  /** Where the phone app goes when the backend gives no answer at all; pages have no such place. */
  constructor(private readonly systemIsDown = () => {}) {}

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
        const way = kind === 'token' ? 'token login' : 'login'
        console.error(`Tried to ${way}. Got no or invalid response.`)
        this.systemIsDown()
      }
      messages().error(kind === 'token' ? reasonOr(failure) : failure)
      throw failure
    }
  }

  /** The same with a code that came by text message. */
  async loginWithToken(user: SignInData['token'], merchantId: string): Promise<Customer | null> {
    const customer = await this.loginWith('token', user, merchantId)
    tracker().trackEvent('Customer', 'Login', 'Token')
    return customer
  }

  /** The shopper whom the browser's cookies name. Finding nobody is no fault, and nothing is said. */
  async cookieLogin(merchantId: string): Promise<Customer | null> {
    const shopper = customerService()
    const before = shopper.getCustomer()
    try {
      const customer = await Customer.fromCookie(merchantId)
      markSignInDone()
      // Whoever has signed in or out meanwhile knows better than this answer.
      if (shopper.getCustomer() !== before) return shopper.getCustomer()
      // The card that she picked last still is her choice.
      if (before && before.id === customer.id && before.cardChoice.val)
        customer.cardChoice = before.cardChoice
      console.debug('Customer was logged in using cookie')
      tracker().trackEvent('Customer', 'Login', 'Cookie')
      return shopper.customerLoggedIn(customer, 'cookie')
    } catch (failure) {
      // An answer that got lost signs nobody out.
      const isNobody = failure === null || !shopper.loggedIn()
      if (isNobody && shopper.getCustomer() === before) shopper.markSignedOut()
      throw failure
    }
  }

  /** Answers whether a code is on its way. `again` says so aloud. */
  async sendLoginToken(user: { phone_number: string }, again = false): Promise<boolean> {
    try {
      const confirmation = await withSpinner(async () => Customer.sendLoginToken(user))
      if (again && confirmation) messages().success(confirmation)
      return true
    } catch (failure) {
      messages().error(reasonOr(failure))
      return false
    }
  }

  /** Whether there is an account already; undefined when nobody could say. */
  async hasAccount(user: { email?: string; phone_number?: string }): Promise<boolean | undefined> {
    try {
      const answer = await withSpinner(() =>
        orvix().signUpAvailability(user.email, user.phone_number),
      )
      if (answer.data) return !answer.data.sign_up_availability
      throw answer
    } catch (failure) {
      messages().error(reasonOr(failure))
    }
  }

  /** Has the backend send a link with which a new password can be chosen. */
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
      messages().error(failure)
      return false
    }
  }
}

export const loginService = service(() => new LoginService())

/** A status or an empty record says nothing to a shopper. */
function reasonOr(failure: unknown): string {
  const hasReason =
    typeof failure === 'string' ||
    ['errors', 'description', 'message'].some(field => Object(failure)[field])
  return hasReason ? failureText(failure) : TOKEN_REQUEST_ERROR
}
