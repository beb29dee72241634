import { API_ERROR, apiCodeMatch, succeeded } from '../client/api-result'
import { createErrorFormatter, dataOrThrow } from '../client/data-or-throw'
import { orvix } from '../client/orvix'
import type { AccountAnswer, CustomerRecord } from '../client/records/customer'
import type { PaymentMethodRecord } from '../client/records/payment-method'
import { logIfBug } from '../tools/bugs'
import { sameId } from '../tools/same-id'
import { waitAtMost } from '../tools/wait-at-most'
import { ensureCardChosen } from './card-texts'
import { CustomerAccount } from './customer-account'
import { generateCustomer } from './generate-customer'
import { PaymentMethod } from './payment-method'
import { type SignInData, type SignInKind, signIn } from './sign-in'
import {
  type NewUser,
  type NewUserByPhone,
  sendSignUpCode,
  signUp,
  signUpWithCode,
} from './sign-up'
import { waitForSignIn, waitForSignOut } from './wait-for-sign-in'

/** Shown when the backend accepts a sign-in, but gets no cookies with the next request. */
const COOKIES_BLOCKED =
  'You are not signed in, because your browser keeps our cookies away. Please allow cookies in its settings.'

/** Timeout in ms: a sign-in waits no longer than this for the payment processor's list of cards. */
const CARDS_TIMEOUT_MS = 3000

/**
 * The lists of cards that are still loading, by customer. A customer's own fields can't have them: these
 * fields are sent to other windows, and a promise can't be sent.
 */
const pendingCardLists = new WeakMap<Customer, Promise<PaymentMethodRecord[] | undefined>>()

const formatSignUpError = createErrorFormatter('Failed creating a new user')

/**
 * The shopper, from signing in to signing out. The backend recognises the shopper by cookies: a password,
 * code or access token is sent once and not kept.
 */
export class Customer extends CustomerAccount {
  /**
   * Whether the list of cards is still loading, or has failed to load. Never rename this: frames of an earlier
   * build also send and read it.
   */
  lacksCards = false
  /** The id of the store whose payment methods were loaded last. */
  private paymentMethodsStoreId?: string

  /** Creates the part of an order that describes the customer. */
  static generateCustomer = generateCustomer

  static logIn<Kind extends SignInKind>(
    type: Kind,
    data: SignInData[Kind],
    merchantId: string,
    packageName?: string,
  ): Promise<Customer> {
    const answer = waitForSignIn(signIn(type, data, merchantId, packageName), data)
    return finishSignIn(dataOrThrow(answer), type, merchantId)
  }

  /** The shopper whom the backend recognises by the cookies. Rejects with null if nobody is signed in. */
  static async fromCookie(merchantId: string): Promise<Customer> {
    const data = await dataOrThrow(orvix().currentUser(), () => null)
    return new Customer().getUserDetails(data?.customer_user, 'user', merchantId)
  }

  static createUser(user: NewUser, merchantId: string): Promise<Customer> {
    const answer = waitForSignIn(signUp(user, merchantId), user)
    return finishSignIn(dataOrThrow(answer, formatSignUpError), 'user', merchantId)
  }

  /** Begins a sign-up by phone: sends a code by SMS, with which `createUserWithToken` finishes it. */
  static initUserWithToken(user: NewUserByPhone): Promise<string | undefined> {
    return dataOrThrow(sendSignUpCode(user), formatSignUpError)
  }

  /** `token` is the code from the SMS. */
  static createUserWithToken(
    user: NewUserByPhone,
    token: string,
    merchantId: string,
  ): Promise<Customer> {
    const answer = waitForSignIn(signUpWithCode(user, token, merchantId), user)
    return finishSignIn(dataOrThrow(answer, formatSignUpError), 'user', merchantId)
  }

  /** Sends a code to the phone, for a `logIn` of the kind "token". */
  static sendLoginToken(user: { phone_number: string }): Promise<string | undefined> {
    if (!user?.phone_number) throw new Error("Must include the user's phone number")
    return dataOrThrow(
      orvix().sendLoginToken(undefined, undefined, user.phone_number),
      createErrorFormatter('Failed sending a new code to the user'),
    )
  }

  /** Asks the backend to send the shopper an e-mail about the forgotten password. */
  static forgotPassword(email: string, merchantId: string) {
    return orvix().sendPassword(email, merchantId)
  }

  static getPaymentMethods(merchantId: string) {
    return dataOrThrow(
      orvix().paymentMethods(merchantId),
      createErrorFormatter('Failed getting payment methods'),
    )
  }

  /**
   * Loads the payment methods that differ by store: payment by invoice, and the balance of gift cards. Each
   * call loads a balance again, because the last order may have spent some of it.
   */
  async loadStorePaymentMethods(merchantId: string) {
    const isSame = sameId(merchantId, this.paymentMethodsStoreId)
    if (isSame && !this.lacksCards && !this.creditCards.some(method => method.isPaymentCredit()))
      return
    this.paymentMethodsStoreId = merchantId
    let answer: PaymentMethodRecord[] | undefined
    try {
      // If the list is already loading, this waits for it. A second request would be no faster: browsers
      // hold it back until the first is answered.
      answer = isSame ? await pendingCardLists.get(this) : undefined
      pendingCardLists.delete(this)
      answer ??= await Customer.getPaymentMethods(merchantId)
    } catch (failure) {
      if (this.paymentMethodsStoreId === merchantId) this.paymentMethodsStoreId = undefined
      throw failure
    }
    // The shopper may have chosen another store meanwhile.
    if (this.paymentMethodsStoreId !== merchantId) return
    const wasListMissing = this.lacksCards
    this.lacksCards = false
    const cards = this.creditCards.filter(method => method.isCreditCard())
    // Cards are the same at every store. So `answer` has new ones only if this customer's had not loaded.
    const isMissing = ({ token }: PaymentMethod) =>
      wasListMissing && cards.every(card => card.token !== token)
    const others = (answer ?? [])
      .map(method => new PaymentMethod(method))
      .filter(method => !method.isCreditCard() || isMissing(method))
    this.creditCards = [...cards, ...others]
    if (wasListMissing) ensureCardChosen(this)
  }

  /**
   * Loads the profile and the payment methods into this customer. Never rejects, because the shopper is signed in
   * all the same: if the profile doesn't load, `user` takes its place.
   */
  async getUserDetails(
    user: CustomerRecord | undefined,
    signInWith: SignInKind,
    merchantId: string,
  ): Promise<this> {
    return this.fillFrom(await this.loadDetails(merchantId), user, signInWith, merchantId)
  }

  private loadDetails(merchantId: string) {
    const methods = orvix().paymentMethods(merchantId)
    pendingCardLists.set(
      this,
      dataOrThrow(methods).catch(() => undefined),
    )
    return Promise.all([
      this.userDetails().catch(logIfBug),
      waitAtMost(CARDS_TIMEOUT_MS, methods),
    ] as const)
  }

  private fillFrom(
    [details, methods]: Awaited<ReturnType<Customer['loadDetails']>>,
    user: CustomerRecord | undefined,
    signInWith: SignInKind,
    merchantId: string,
  ): this {
    this.lacksCards = !succeeded(details) || !succeeded(methods)
    this.paymentMethodsStoreId = merchantId
    if (methods) pendingCardLists.delete(this)
    if (succeeded(details)) {
      const cards = succeeded(methods) ? (methods?.data ?? []) : []
      this.setUserInClient(
        details?.data?.customer_user ?? user,
        cards.map(card => new PaymentMethod(card)),
      )
      this.client_token = details?.data?.Token
    } else this.setUserInClient(user, [])
    this.loggedIn[signInWith] = true
    return this
  }

  /**
   * Loads the profile and the payment methods after a sign-in. Rejects if the browser has blocked the
   * sign-in's cookies.
   */
  async loadAfterSignIn(
    user: CustomerRecord | undefined,
    signInWith: SignInKind,
    merchantId: string,
  ) {
    const loaded = await this.loadDetails(merchantId)
    if (apiCodeMatch(loaded[0]?.result, API_ERROR.authorizationError))
      throw new Error(COOKIES_BLOCKED)
    return this.fillFrom(loaded, user, signInWith, merchantId)
  }

  /** Requests the record of the signed-in shopper, but doesn't change this object. */
  userDetails() {
    return orvix().userDetails()
  }

  /** Loads this customer's profile and payment methods again, if the shopper is still signed in. */
  currentUser(merchantId: string): void {
    dataOrThrow(orvix().currentUser())
      .then(data => this.getUserDetails(data?.customer_user, 'user', merchantId))
      .catch(logIfBug)
  }

  /**
   * Brings this account up to date with a copy that has just loaded. The object stays the same, because open dialogs
   * and pending changes write into it: with a new object, they would bring back what was deleted elsewhere.
   *
   * What the copy lacks stays: the credit at the store, which loads later, cards that didn't load this time, and the
   * chosen payment. But a chosen card that was deleted elsewhere is no longer chosen.
   */
  updateFrom(newest: Customer) {
    const { latestStoreRequest, storeCredits, referralProgram, client_token, creditCards } = this
    const { cardChoice } = this
    Object.assign(this, newest, { latestStoreRequest, storeCredits, referralProgram })
    this.client_token ??= client_token
    if (this.lacksCards) this.creditCards = creditCards
    const { type, val } = cardChoice
    if (type !== 'token' || this.creditCards.some(({ token }) => token === val))
      this.cardChoice = cardChoice
  }

  /** Signs out at the backend. The caller must then stop using this customer, which keeps its data. */
  logOut() {
    return waitForSignOut(orvix().signOut())
  }

  isLoggedIn(): boolean {
    return this.isLoggedInWith() !== 'none'
  }

  /** How the shopper signed in, like "facebook". `loggedIn` explains "user". */
  isLoggedInWith(): SignInKind | 'none' {
    const kinds = Object.keys(this.loggedIn) as SignInKind[]
    return kinds.find(kind => this.loggedIn[kind]) ?? 'none'
  }
}

async function finishSignIn(
  answer: Promise<AccountAnswer | undefined>,
  kind: SignInKind,
  merchantId: string,
): Promise<Customer> {
  const data = await answer
  return new Customer().loadAfterSignIn(data?.customer_user, kind, merchantId)
}
