import type { AddressRecord } from '../client/records/address'
import type { CustomerCopy } from '../models/customer-account'
import { inBackground } from '../tools/in-background'
import { isPresent } from '../tools/is-blank'
import { withTimeout } from '../tools/with-timeout'
import { StoreCredit } from './store-credit'

/** The signed-in shopper. Null for a guest, and an empty record until this window knows who is signed in. */
export type CurrentCustomer = Partial<CustomerCopy> | null

type Listener<Held> = (customer: Held) => void

/** The name of a change: "addDeliveryAddress", "removeBillingAddress". */
export type AddressChange = `${'add' | 'change' | 'remove'}${'Delivery' | 'Billing'}Address`

/** How long an order waits for the answer to a change of the shopper's data, in ms. */
const SAVE_TIMEOUT_MS = 10_000

/** The public members of `BaseCustomerService`, for screens that work with either of its two subclasses. */
export type AnyCustomerService = Pick<
  BaseCustomerService<CurrentCustomer>,
  keyof BaseCustomerService<CurrentCustomer>
>

/**
 * The signed-in shopper, for the screens of one window. `CustomerService` is for the window where
 * shoppers sign in, `CustomerWidgetService` for the cart's page, which sends its changes to that
 * window.
 *
 * Every change replaces the customer, so screens call `getCustomer()` each time they are drawn.
 */
export abstract class BaseCustomerService<Held extends CurrentCustomer> extends StoreCredit {
  protected _customer = {} as Held
  private readonly onChangeCallBacks: Listener<Held>[] = []
  /** Changes of the shopper's data that were sent and have no answer yet. */
  private readonly pendingChanges = new Set<Promise<unknown>>()

  /** Saves a changed address. If that fails, this function has already shown the shopper why. */
  protected abstract sendAddressChange(
    change: AddressChange,
    customer: NonNullable<Held>,
    address: AddressRecord,
    params?: object,
  ): Promise<unknown>

  protected abstract sendPhoneNumber(customer: NonNullable<Held>, number: string): Promise<unknown>

  abstract logout(): Promise<unknown>

  getCustomer(): Held {
    return this._customer
  }

  protected get storeCreditOwner() {
    return this._customer
  }

  /** Whether a shopper is signed in. */
  loggedIn(): boolean {
    return isPresent(this._customer)
  }

  /**
   * Whether somebody is signed in. While that is not known yet, screens show neither a greeting nor a sign-in
   * button.
   */
  signInStatus(): 'unknown' | 'guest' | 'signed in' {
    if (this.loggedIn()) return 'signed in'
    return this._customer ? 'unknown' : 'guest'
  }

  /** Resolves once it is known whether somebody is signed in. */
  async waitForSignInStatus(): Promise<void> {
    if (this.signInStatus() !== 'unknown') return
    await new Promise<void>(resolve =>
      this.onChange(() => this.signInStatus() !== 'unknown' && resolve()),
    )
  }

  /** Calls `callback` with the current customer, now and after every change. */
  onChange(callback: Listener<Held>) {
    this.onChangeCallBacks.push(callback)
    callback(this._customer)
  }

  /** The shopper's picture, or the default picture. */
  getProfileImage(): string | undefined {
    return this.loggedIn() ? this._customer?.image || 'images/Profile-default.png' : undefined
  }

  /** The text with which the shopper can invite friends to the store. */
  getInviteMessage(): string | undefined {
    return this._customer?.referralProgram?.invite_message
  }

  addDeliveryAddress(customer: NonNullable<Held>, address: AddressRecord, params?: object) {
    return this.addPendingChange(
      this.sendAddressChange('addDeliveryAddress', customer, address, params),
    )
  }

  addBillingAddress(customer: NonNullable<Held>, address: AddressRecord, params?: object) {
    return this.addPendingChange(
      this.sendAddressChange('addBillingAddress', customer, address, params),
    )
  }

  changeDeliveryAddress(customer: NonNullable<Held>, address: AddressRecord, params?: object) {
    return this.addPendingChange(
      this.sendAddressChange('changeDeliveryAddress', customer, address, params),
    )
  }

  changeBillingAddress(customer: NonNullable<Held>, address: AddressRecord, params?: object) {
    return this.addPendingChange(
      this.sendAddressChange('changeBillingAddress', customer, address, params),
    )
  }

  removeDeliveryAddress(customer: NonNullable<Held>, address: AddressRecord) {
    return this.addPendingChange(this.sendAddressChange('removeDeliveryAddress', customer, address))
  }

  removeBillingAddress(customer: NonNullable<Held>, address: AddressRecord) {
    return this.addPendingChange(this.sendAddressChange('removeBillingAddress', customer, address))
  }

  /** Saves a phone number. The caller needn't wait: if saving fails, the shopper sees why. */
  changePhoneNumber(customer: NonNullable<Held>, number: string) {
    return inBackground(this.addPendingChange(this.sendPhoneNumber(customer, number)))
  }

  /** Remembers a change until it has its answer. */
  private addPendingChange<Answer>(change: Promise<Answer>): Promise<Answer> {
    const end = () => this.pendingChanges.delete(change)
    this.pendingChanges.add(change)
    change.then(end, end)
    return change
  }

  /**
   * Waits for the answers to all changes, and returns whether all were saved. An order waits for this: it
   * must not go to an address that the shopper has just replaced.
   */
  async waitUntilSaved(): Promise<boolean> {
    const { pendingChanges } = this
    // Another change may begin during the wait, and is waited for, too.
    while (pendingChanges.size) {
      if (await withTimeout(SAVE_TIMEOUT_MS, Promise.all(pendingChanges))) continue
      pendingChanges.clear() // At the next try to order, the shopper isn't warned again.
      return false
    }
    return true
  }

  protected tellListeners() {
    for (const callback of this.onChangeCallBacks) callback(this._customer)
  }
}
