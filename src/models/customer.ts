import { API_ERROR, apiCodeMatch, succeeded } from '../client/api-result'
import { because, dataOrThrow } from '../client/data-or-throw'
import { orvix } from '../client/orvix'
import type { CustomerAnswer, CustomerRecord } from '../client/records/customer'
import type { PaymentMethodRecord } from '../client/records/payment-method'
import { logIfBug } from '../tools/bugs'
import { sameId } from '../tools/same-id'
import { withTimeout } from '../tools/with-timeout'
import { ensureCardChosen } from './card-texts'
import { CustomerAccount } from './customer-account'
import { generateCustomer } from './generate-customer'
import { orFoundSignedIn, orFoundSignedOut } from './or-found-signed-in'
import { PaymentMethod } from './payment-method'
import { type SignInData, type SignInKind, signIn } from './sign-in'
import { type NewPhoneUser, type NewUser, sendSignUpCode, signUp, signUpWithCode } from './sign-up'

/** The sign-in itself was right: what is missing are the cookies that tell the backend of it. */
const FORGOTTEN =
  'You are not signed in, because your browser keeps our cookies away. Please allow cookies in its settings.'

/** In ms: another maker's system lists her cards, and may take longer than she waits to be known. */
const CARDS_WITHIN = 3000

/** What is late of it, for whoever waits for it first. Other windows get copies of her, which can't hold a promise. */
const lateCards = new WeakMap<Customer, Promise<PaymentMethodRecord[] | undefined>>()

const signUpRefused = because('Failed creating a new user')

/**
 * The shopper, from signing in to signing out. That she is signed in is known to the backend by its
 * cookies: a password, code or access token goes there once and is not kept.
 */
export class Customer extends CustomerAccount {
  /** The list of them got lost, or is late: she may have some. */
  lacksCards = false
  /** The store that was asked last what it takes from her. */
  private listedAt?: string

  static generateCustomer = generateCustomer

  static logIn<Kind extends SignInKind>(
    type: Kind,
    data: SignInData[Kind],
    merchantId: string,
    packageName?: string,
  ): Promise<Customer> {
    const answer = orFoundSignedIn(signIn(type, data, merchantId, packageName), data)
    return enter(dataOrThrow(answer), type, merchantId)
  }

  /** The shopper whom the cookies name. When there is none it fails without a reason. */
  static async fromCookie(merchantId: string): Promise<Customer> {
    const data = await dataOrThrow(orvix().currentUser(), () => null)
    return new Customer().getUserDetails(data?.customer_user, 'user', merchantId)
  }

  static createUser(user: NewUser, merchantId: string): Promise<Customer> {
    const answer = orFoundSignedIn(signUp(user, merchantId), user)
    return enter(dataOrThrow(answer, signUpRefused), 'user', merchantId)
  }

  /** Sends a code to the phone, with which `createUserWithToken` finishes the sign-up. */
  static initUserWithToken(user: NewPhoneUser): Promise<string | undefined> {
    return dataOrThrow(sendSignUpCode(user), signUpRefused)
  }

  static createUserWithToken(
    user: NewPhoneUser,
    token: string,
    merchantId: string,
  ): Promise<Customer> {
    const answer = orFoundSignedIn(signUpWithCode(user, token, merchantId), user)
    return enter(dataOrThrow(answer, signUpRefused), 'user', merchantId)
  }

  /** Sends a code to the phone, with which `logIn` takes the kind "token". */
  static sendLoginToken(user: { phone_number: string }): Promise<string | undefined> {
    if (!user?.phone_number) throw new Error("Must include the user's phone number")
    return dataOrThrow(
      orvix().sendLoginToken(undefined, undefined, user.phone_number),
      because('Failed sending a new code to the user'),
    )
  }

  static forgotPassword(email: string, merchantId: string) {
    return orvix().sendPassword(email, merchantId)
  }

  static getPaymentMethods(merchantId: string) {
    return dataOrThrow(
      orvix().paymentMethods(merchantId),
      because('Failed getting payment methods'),
    )
  }

  /**
   * What this store takes from her beside her cards: not every one sends invoices, and orders spend what
   * is left on her gift cards. Cards that got lost come along.
   */
  async loadPaymentMethods(merchantId: string) {
    const isSame = sameId(merchantId, this.listedAt)
    if (isSame && !this.lacksCards && !this.creditCards.some(method => method.isPaymentCredit()))
      return
    this.listedAt = merchantId
    let answer: PaymentMethodRecord[] | undefined
    try {
      // Browsers ask for the same thing once more only when the first answer is there.
      answer = isSame ? await lateCards.get(this) : undefined
      lateCards.delete(this)
      answer ??= await Customer.getPaymentMethods(merchantId)
    } catch (failure) {
      if (this.listedAt === merchantId) this.listedAt = undefined
      throw failure
    }
    // She may have gone on to another store.
    if (this.listedAt !== merchantId) return
    const lacksCards = this.lacksCards
    this.lacksCards = false
    const cards = this.creditCards.filter(method => !isNoCard(method))
    const isMissing = ({ token }: PaymentMethod) =>
      lacksCards && cards.every(card => card.token !== token)
    const others = (answer ?? [])
      .map(method => new PaymentMethod(method))
      .filter(method => isNoCard(method) || isMissing(method))
    this.creditCards = [...cards, ...others]
    if (lacksCards) ensureCardChosen(this)
  }

  /**
   * Fills this customer with all that the backend knows, or with `user` when it does not say. Never
   * fails: whoever has signed in is in, if need be without her cards.
   */
  async getUserDetails(
    user: CustomerRecord | undefined,
    signInWith: SignInKind,
    merchantId: string,
  ): Promise<this> {
    return this.fill(await this.askForAll(merchantId), user, signInWith, merchantId)
  }

  private askForAll(merchantId: string) {
    const methods = orvix().paymentMethods(merchantId)
    lateCards.set(
      this,
      dataOrThrow(methods).catch(() => undefined),
    )
    return Promise.all([
      this.userDetails().catch(logIfBug),
      withTimeout(CARDS_WITHIN, methods),
    ] as const)
  }

  private fill(
    [details, methods]: Awaited<ReturnType<Customer['askForAll']>>,
    user: CustomerRecord | undefined,
    signInWith: SignInKind,
    merchantId: string,
  ): this {
    this.lacksCards = !succeeded(details) || !succeeded(methods)
    this.listedAt = merchantId
    if (methods) lateCards.delete(this)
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

  /** The same for somebody who has signed in just now: whoever is unknown at once won't stay in. */
  async greet(user: CustomerRecord | undefined, signInWith: SignInKind, merchantId: string) {
    const known = await this.askForAll(merchantId)
    if (apiCodeMatch(known[0]?.result, API_ERROR.authorizationError)) throw new Error(FORGOTTEN)
    return this.fill(known, user, signInWith, merchantId)
  }

  userDetails() {
    return orvix().userDetails()
  }

  /** Brings this customer up to date, as far as the cookies still name one. */
  currentUser(merchantId: string): void {
    dataOrThrow(orvix().currentUser())
      .then(data => this.getUserDetails(data?.customer_user, 'user', merchantId))
      .catch(logIfBug)
  }

  /** Whoever holds this customer drops it afterwards. */
  logOut() {
    return orFoundSignedOut(orvix().signOut())
  }

  isLoggedIn(): boolean {
    return this.isLoggedInWith() !== 'none'
  }

  isLoggedInWith(): SignInKind | 'none' {
    const kinds = Object.keys(this.loggedIn) as SignInKind[]
    return kinds.find(kind => this.loggedIn[kind]) ?? 'none'
  }
}

/** An invoice or a balance, which the store offers. */
const isNoCard = (method: PaymentMethod) => !method.isCreditCard()

async function enter(
  answer: Promise<CustomerAnswer | undefined>,
  kind: SignInKind,
  merchantId: string,
): Promise<Customer> {
  const data = await answer
  return new Customer().greet(data?.customer_user, kind, merchantId)
}
