import { tracker } from '../bridge/analytics/analytics-dispatcher'
import { call, register } from '../bridge/remote-function'
import type { RemoteCustomer } from '../bridge/remote-functions'
import { type ApiResult, succeeded } from '../client/api-result'
import type { AddressRecord } from '../client/records/address'
import type { MerchantRecord } from '../client/records/merchant'
import { messages } from '../common/message-service'
import { storage } from '../common/storage-service'
import { Customer } from '../models/customer'
import type { SignInKind } from '../models/sign-in'
import type { NewPhoneUser, NewUser } from '../models/sign-up'
import { inBackground } from '../tools/in-background'
import { isPresent } from '../tools/is-blank'
import { sameId } from '../tools/same-id'
import { service } from '../tools/service'
import { type AddressChange, CustomerHolder } from './customer-holder'
import { loadForTap } from './load-for-tap'
import { isRefusal } from './refusal'
import { requireCookies } from './require-cookies'
import { showRefusal } from './show-refusal'
import { withSpinner } from './with-spinner'

/** How a customer came in. Only "cookie" goes without a word to her. */
type EntryKind = SignInKind | 'cookie' | 'password'

type Store = Pick<MerchantRecord, 'id'>

const NEW_NAME = 'asked_for_new_name'

const NAME_OFFER =
  "Hey! we think we couldn't get your name :( <br>Would you like to change it now? <br><br>Note that you can always change it from your profile page."

/**
 * The customer of the window that signs her in: the account panel on a merchant's site, or the phone
 * app. It changes her, and tells first its own views and then all other windows.
 */
export class CustomerService extends CustomerHolder<Customer | null> {
  private _merchant: Partial<MerchantRecord> = {}
  private _askedForMerchantInfo = false

  /** From now on this window answers who the customer is. There is one such window a site. */
  answerCustomerCalls() {
    register('Customer_getCustomer', async () => this.copy)
  }

  private get copy() {
    return this._customer as RemoteCustomer | null
  }

  notifyChange() {
    this.tellListeners()
    inBackground(call('Customer_CustomerChanged', this.copy))
  }

  /**
   * Tells of a changed customer. A change that ends after she has signed out comes too late, also when
   * somebody else has signed in by then.
   */
  updateCustomer(customer: Customer | null) {
    const now = this._customer
    const isSomebodyElse = customer && now?.id && !sameId(customer.id, now.id)
    if (now && !isSomebodyElse) this.take(customer)
  }

  private take(customer: Customer | null) {
    if (customer?.id) tracker().setUserId(customer.id)
    this._customer = customer
    // Her cart and her way on wait for this, and not for what she has at the store.
    this.notifyChange()
    if (!isPresent(this._merchant) || this._askedForMerchantInfo || !isPresent(customer)) return
    this._askedForMerchantInfo = true
    void this.getMerchantRelatedInfo(this._merchant as Store)
  }

  /** The search for a signed-in shopper has ended without one: others have waited for that, too. */
  markSignedOut() {
    this.updateCustomer(null)
  }

  /** Takes whoever has just signed in, and offers to name her where no name came along. */
  async customerLoggedIn(customer?: Customer, kind?: EntryKind): Promise<Customer | null> {
    if (!customer) return this._customer
    this._askedForMerchantInfo = false
    this.take(customer)
    if (kind !== 'cookie' && (await this.shouldChangeName(customer))) {
      inBackground(storage().store(NEW_NAME, true))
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

  /** What she has at this store; others hear of it when it is something else than before. */
  async getMerchantRelatedInfo(merchant: Store) {
    if (!this.loggedIn()) return
    const before = this.credit
    await this.loadCredit(merchant)
    if (this.credit !== before) this.notifyChange()
  }

  /** An answer that never comes leaves her without credit: that of another store is gone by then. */
  private async loadCredit({ id }: Store) {
    const { _customer: customer } = this
    const credit = [customer?.getMerchantRelatedInfo(id), customer?.loadPaymentMethods(id)]
    await Promise.allSettled(credit)
  }

  private get credit(): string {
    const { storeCredits, referralProgram, creditCards } = this._customer ?? {}
    const balances = creditCards?.map(({ currentBalance }) => currentBalance)
    return JSON.stringify([storeCredits, referralProgram, balances])
  }

  async shouldChangeName({ name }: Customer): Promise<boolean> {
    if (name !== 'No Name') return false
    const wasAsked = await storage()
      .fetch(NEW_NAME)
      .catch(() => undefined)
    return wasAsked !== 'true'
  }

  async changeNameDialog() {
    const isWanted = await messages().confirm(NAME_OFFER, '', 'remove-credit-cards-pop-up')
    if (!isWanted) return
    const profile = await loadForTap(() => import('./profile/edit-profile'))
    await profile?.editProfileData(this, 'name')
  }

  createUser(user: NewUser, merchantId: string) {
    return this.enter('password', () => Customer.createUser(user, merchantId)).catch(
      toldAs('Failed in signup:'),
    )
  }

  createUserWithToken(user: NewPhoneUser, code: string, merchantId: string) {
    return this.enter('token', () => Customer.createUserWithToken(user, code, merchantId)).catch(
      toldAs("Can't create customer with token:"),
    )
  }

  initTokenUser(user: NewPhoneUser) {
    return withSpinner(async () => Customer.initUserWithToken(user))
  }

  private async enter(kind: EntryKind, signUp: () => Promise<Customer>) {
    await requireCookies()
    const customer = await withSpinner(async () => signUp())
    return this.customerLoggedIn(customer, kind)
  }

  protected async sendAddress(
    change: AddressChange,
    customer: Customer,
    address: AddressRecord,
    params?: object,
  ): Promise<void> {
    // A delivery address can pay, too: then the change is its own, with that said beside it.
    const isDeliverys = customer.deliveryAddresses.some(({ id }) => sameId(id, address.id))
    if (change === 'changeBillingAddress' && isDeliverys) {
      // The billing list's default pays. Where orders go is another question.
      const { default: pays, ...fields } = (params ?? {}) as AddressRecord
      const changes = { ...fields, default_billing_address: true }
      return this.sendAddress('changeDeliveryAddress', customer, address, changes)
    }
    try {
      const answer = await withSpinner(() => ADDRESS_REQUESTS[change](customer, address, params))
      if (!succeeded(answer)) throw answer
      // Its id will do: where she lives is no business of those who count visits.
      tracker().trackEvent('Customer', change, address.id)
      this.updateCustomer(customer)
      if (change === 'addDeliveryAddress')
        inBackground(call('Customer_CustomerAddressAdded', answer as never))
    } catch (failure) {
      const isEdit = change.startsWith('change') && isRefusal(failure)
      messages().error(isEdit ? 'Failed to update the address' : failure)
      throw failure
    }
  }

  protected async sendPhoneNumber(customer: Customer, number: string) {
    await showRefusal(customer.updateCustomer('phone_number', number))
    this.updateCustomer(customer)
  }

  /** A sign-out that got lost leaves her signed in, and the caller has to say so. */
  async logout() {
    if (!this.loggedIn()) return
    await this._customer?.logOut()
    this.updateCustomer(null)
  }
}

/** The backend's own words may name who signs up: its code has to do. */
function toldAs(line: string) {
  return (failure: unknown): never => {
    console.error(line, Object(failure).result)
    throw failure
  }
}

const ADDRESS_REQUESTS: Record<
  AddressChange,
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

export const customerService = service(() => new CustomerService())
