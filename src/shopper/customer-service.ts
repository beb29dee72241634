import { tracker } from '../bridge/analytics/analytics-dispatcher'
import { call, register } from '../bridge/remote-function'
import type { CustomerData } from '../bridge/remote-functions'
import { type ApiResult, succeeded } from '../client/api-result'
import { failureCode } from '../client/failure-text'
import type { AddressRecord } from '../client/records/address'
import type { MerchantRecord } from '../client/records/merchant'
import { messages } from '../common/message-service'
import { storage } from '../common/storage-service'
import { Customer } from '../models/customer'
import { rememberShopper } from '../models/recognized-shopper'
import type { SignInKind } from '../models/sign-in'
import type { NewUser, NewUserByPhone } from '../models/sign-up'
import { inBackground } from '../tools/in-background'
import { isPresent } from '../tools/is-blank'
import { lazyService } from '../tools/lazy-service'
import type { PublicText } from '../tools/public-text'
import { sameId } from '../tools/same-id'
import { type AddressChangeName, BaseCustomerService } from './base-customer-service'
import { loadWithSpinner } from './load-with-spinner'
import { isBackendRefusal } from './refusal'
import { requireCookies } from './require-cookies'
import { withErrorMessage } from './with-error-message'
import { withSpinner } from './with-spinner'

/**
 * How a customer has signed in: "cookie" if they were still signed in from an earlier visit. After any other
 * sign-in, a dialog asks for the customer's name if the account has none.
 */
type AnySignInKind = SignInKind | 'cookie' | 'password'

type MerchantWithId = Pick<MerchantRecord, 'id'>

const ASKED_FOR_NAME_KEY = 'asked_for_new_name'

const ASK_FOR_NAME_TEXT =
  "Hey! we think we couldn't get your name :( <br>Would you like to change it now? <br><br>Note that you can always change it from your profile page."

/**
 * Keeps the signed-in customer, and sends changes of their data to the backend. Runs only where shoppers sign
 * in: in the phone app, or on a merchant's site in the frame with the shopper's account and those that sell
 * tickets or gift cards. The site's other frames, like the cart, receive a copy of the customer.
 */
export class CustomerService extends BaseCustomerService<Customer | null> {
  /** The store at which the shopper is buying now. */
  private _merchant: Partial<MerchantRecord> = {}
  /** Whether `replaceCustomer` has requested the store credit since the last sign-in. */
  private _askedForMerchantInfo = false
  /**
   * How often somebody has signed in or out, or the account has changed. An answer that was requested before the last
   * change is out of date.
   */
  changeCount = 0
  /** Called after this window has saved a change of the profile, the addresses or the cards. */
  onChangeSaved = () => {}

  /**
   * Lets other windows ask who is signed in. Call this in only one window of a site: otherwise several
   * windows would answer.
   */
  answerGetCustomer() {
    register('Customer_getCustomer', async () => this.customerForOtherWindows)
  }

  /** The customer as other windows receive it: browsers send an object's data, but not its methods. */
  private get customerForOtherWindows() {
    return this._customer as CustomerData | null
  }

  /** Tells all windows about the customer: first the screens in this window, then the other windows. */
  notifyChange() {
    this.tellListeners()
    inBackground(call('Customer_CustomerChanged', this.customerForOtherWindows))
  }

  /**
   * Replaces the customer in this window, and tells all other windows. Does nothing if this customer has
   * signed out, for example while a new address was being saved.
   */
  updateCustomer(customer: Customer | null) {
    const current = this._customer
    const isSomebodyElse = customer && current?.id && !sameId(customer.id, current.id)
    if (!current || isSomebodyElse) return
    this.replaceCustomer(customer)
    if (customer) this.onChangeSaved()
  }

  private replaceCustomer(customer: Customer | null) {
    if (customer?.id) tracker().setUserId(customer.id)
    this._customer = customer
    this.changeCount++
    // The other windows learn this before the store credit has loaded, because the cart waits for the
    // customer.
    this.notifyChange()
    if (!isPresent(this._merchant) || this._askedForMerchantInfo || !isPresent(customer)) return
    this._askedForMerchantInfo = true
    void this.getMerchantRelatedInfo(this._merchant as MerchantWithId)
  }

  /**
   * Tells all windows that nobody is signed in. Windows that have just opened wait for this call before they
   * show a sign-in button.
   */
  markSignedOut() {
    this.updateCustomer(null)
  }

  /**
   * Called after a sign-in. Tells all windows about the new customer, and asks for a name if the account has
   * none.
   */
  async customerLoggedIn(customer?: Customer, kind?: AnySignInKind): Promise<Customer | null> {
    if (!customer) return this._customer
    this._askedForMerchantInfo = false
    if (kind !== 'cookie') rememberShopper(customer.id)
    this.replaceCustomer(customer)
    if (kind !== 'cookie' && (await this.shouldChangeName(customer))) {
      inBackground(storage().store(ASKED_FOR_NAME_KEY, true))
      await this.changeNameDialog()
    }
    return this._customer
  }

  getCurrentMerchant() {
    return this._merchant
  }

  setMerchant(merchant: MerchantRecord) {
    if (sameId(merchant.id, this._merchant.id)) return
    this._merchant = merchant
    this.getMerchantRelatedInfo(merchant)
  }

  /** Loads the shopper's credit and cards at this store. Tells all windows if these have changed. */
  async getMerchantRelatedInfo(merchant: MerchantWithId) {
    if (!this.loggedIn()) return
    const snapshotBefore = this.creditSnapshot
    await this.loadCredit(merchant)
    if (this.creditSnapshot !== snapshotBefore) this.notifyChange()
  }

  /** Never fails. If the backend doesn't answer, the shopper sees no credit. */
  private async loadCredit({ id }: MerchantWithId) {
    const { _customer: customer } = this
    await Promise.allSettled([
      customer?.getMerchantRelatedInfo(id),
      customer?.loadStorePaymentMethods(id),
    ])
  }

  /** A text that changes whenever the shopper's credit changes. */
  private get creditSnapshot(): string {
    const { storeCredits, referralProgram, creditCards } = this._customer ?? {}
    const balances = creditCards?.map(({ currentBalance }) => currentBalance)
    return JSON.stringify([storeCredits, referralProgram, balances])
  }

  /** Whether to ask the shopper for their name: the account has none, and they weren't asked before. */
  async shouldChangeName({ name }: Customer): Promise<boolean> {
    if (name !== 'No Name') return false
    const wasAsked = await storage()
      .fetch(ASKED_FOR_NAME_KEY)
      .catch(() => undefined)
    return wasAsked !== 'true'
  }

  /** Asks whether the shopper wants to enter a name, and then opens the form for it. */
  async changeNameDialog() {
    const isWanted = await messages().confirm(ASK_FOR_NAME_TEXT, '', 'remove-credit-cards-pop-up')
    if (!isWanted) return
    const profile = await loadWithSpinner(() => import('./profile/edit-profile'))
    await profile?.editProfileData(this, 'name')
  }

  /** Creates an account with a password. */
  createUser(user: NewUser, merchantId: string) {
    return this.runSignUp('password', () => Customer.createUser(user, merchantId)).catch(
      logAndRethrow('Failed in signup:'),
    )
  }

  /** Creates an account with the code from a text message. */
  createUserWithToken(user: NewUserByPhone, code: string, merchantId: string) {
    return this.runSignUp('token', () =>
      Customer.createUserWithToken(user, code, merchantId),
    ).catch(logAndRethrow("Can't create customer with token:"))
  }

  /** Sends a new shopper a text message with the code for `createUserWithToken`. */
  initTokenUser(user: NewUserByPhone) {
    return withSpinner(async () => Customer.initUserWithToken(user)).catch(
      logAndRethrow('Failed in signup:'),
    )
  }

  private async runSignUp(kind: AnySignInKind, signUp: () => Promise<Customer>) {
    await requireCookies()
    const customer = await withSpinner(async () => signUp())
    return this.customerLoggedIn(customer, kind)
  }

  protected async saveAddressChange(
    change: AddressChangeName,
    customer: Customer,
    address: AddressRecord,
    params?: object,
  ): Promise<void> {
    // The shopper can choose a delivery address as the billing address. The backend keeps it as a delivery
    // address, with the mark `default_billing_address`.
    const isDeliveryAddress = customer.deliveryAddresses.some(({ id }) => sameId(id, address.id))
    if (change === 'changeBillingAddress' && isDeliveryAddress) {
      // For a delivery address, `default` would mean that all orders are delivered there.
      const { default: _, ...fields } = (params ?? {}) as AddressRecord
      const changes = { ...fields, default_billing_address: true }
      return this.saveAddressChange('changeDeliveryAddress', customer, address, changes)
    }
    try {
      const answer = await withSpinner(() => ADDRESS_REQUESTS[change](customer, address, params))
      if (!succeeded(answer)) throw answer
      // Analytics gets only the id: where the shopper lives is private.
      tracker().trackEvent('Customer', change, address.id as PublicText)
      this.updateCustomer(customer)
      if (change === 'addDeliveryAddress')
        inBackground(call('Customer_CustomerAddressAdded', answer as never))
    } catch (failure) {
      const isEdit = change.startsWith('change') && isBackendRefusal(failure)
      messages().failure(failure, isEdit ? 'Failed to update the address' : undefined)
      throw failure
    }
  }

  protected async savePhoneNumber(customer: Customer, number: string) {
    await withErrorMessage(customer.updateCustomer('phone_number', number))
    this.updateCustomer(customer)
  }

  /** Rejects if the backend doesn't sign the shopper out. The caller then has to show an error. */
  async logout() {
    if (!this.loggedIn()) return
    await this._customer?.logOut()
    rememberShopper('')
    this.updateCustomer(null)
  }
}

function logAndRethrow(line: string) {
  return (failure: unknown): never => {
    console.error(line, failureCode(failure))
    throw failure
  }
}

const ADDRESS_REQUESTS: Record<
  AddressChangeName,
  (customer: Customer, address: AddressRecord, params?: object) => Promise<ApiResult>
> = {
  addDeliveryAddress: (customer, address, params) => customer.addDeliveryAddress(address, params),
  addBillingAddress: (customer, address, params) => customer.addBillingAddress(address, params),
  changeDeliveryAddress: (customer, { id }, params = {}) =>
    customer.editDeliveryAddress(id!, params),
  changeBillingAddress: (customer, { id }, params = {}) => customer.editBillingAddress(id!, params),
  removeDeliveryAddress: (customer, { id }) => customer.deleteDeliveryAddress(id!),
  removeBillingAddress: (customer, { id }) => customer.deleteBillingAddress(id!),
}

export const customerService = lazyService(() => new CustomerService())
