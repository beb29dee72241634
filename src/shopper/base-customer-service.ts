import type { AddressRecord } from '../client/records/address'
import type { CustomerCopy } from '../models/customer-account'
import { inBackground } from '../tools/in-background'
import { isPresent } from '../tools/is-blank'
import { waitAtMost } from '../tools/wait-at-most'
import { StoreCredit } from './store-credit'

/** The signed-in shopper, or null for a guest. Empty until this window knows whether somebody is signed in. */
export type CurrentCustomer = Partial<CustomerCopy> | null

type Listener<Shopper> = (customer: Shopper) => void

/** Like "addDeliveryAddress" or "removeBillingAddress". */
export type AddressChangeName = `${'add' | 'change' | 'remove'}${'Delivery' | 'Billing'}Address`

/** How long an order waits until the shopper's new address or phone number is saved. */
const SAVE_TIMEOUT_MS = 10_000

/** The public members of `BaseCustomerService`, for screens that work with either of its two subclasses. */
export type AnyCustomerService = Pick<
  BaseCustomerService<CurrentCustomer>,
  keyof BaseCustomerService<CurrentCustomer>
>

/**
 * Gives the screens of one page the signed-in shopper, and saves changes of their addresses and phone number.
 * There are two subclasses:
 *
 * - `CustomerService` runs in pages where shoppers sign in, and sends changes to the backend.
 * - `CustomerWidgetService` runs in the cart's page, and sends changes to the page with the shopper's account.
 *
 * A change can replace the customer object, so screens call `getCustomer()` each time they are drawn.
 */
export abstract class BaseCustomerService<Shopper extends CurrentCustomer> extends StoreCredit {
  protected _customer = {} as Shopper
  private readonly onChangeCallBacks: Listener<Shopper>[] = []
  /** Changes of the shopper's data that were sent and have no answer yet. */
  private readonly pendingChanges = new Set<Promise<unknown>>()

  /**
   * Adds, changes or removes an address. If that fails, the shopper sees an error message, and the promise
   * rejects.
   */
  protected abstract saveAddressChange(
    change: AddressChangeName,
    customer: NonNullable<Shopper>,
    address: AddressRecord,
    params?: object,
  ): Promise<unknown>

  protected abstract savePhoneNumber(
    customer: NonNullable<Shopper>,
    number: string,
  ): Promise<unknown>

  abstract logout(): Promise<unknown>

  getCustomer(): Shopper {
    return this._customer
  }

  protected get storeCreditOwner() {
    return this._customer
  }

  /** Whether a shopper is signed in. */
  loggedIn(): boolean {
    return isPresent(this._customer)
  }

  /** While the answer is 'unknown', screens show neither a greeting nor a sign-in button. */
  signInStatus(): 'unknown' | 'guest' | 'signed in' {
    if (this.loggedIn()) return 'signed in'
    return this._customer ? 'unknown' : 'guest'
  }

  /** Resolves when this window knows whether somebody is signed in. */
  async waitForSignInStatus(): Promise<void> {
    if (this.signInStatus() !== 'unknown') return
    await new Promise<void>(resolve =>
      this.onChange(() => this.signInStatus() !== 'unknown' && resolve()),
    )
  }

  /** Calls `callback` with the current customer, now and after every change. */
  onChange(callback: Listener<Shopper>) {
    this.onChangeCallBacks.push(callback)
    callback(this._customer)
  }

  getProfileImage(): string | undefined {
    return this.loggedIn() ? this._customer?.image || 'images/Profile-default.png' : undefined
  }

  /** The text with which the shopper can invite friends to the store. */
  getInviteMessage(): string | undefined {
    return this._customer?.referralProgram?.invite_message
  }

  addDeliveryAddress(customer: NonNullable<Shopper>, address: AddressRecord, params?: object) {
    return this.addPendingChange(
      this.saveAddressChange('addDeliveryAddress', customer, address, params),
    )
  }

  addBillingAddress(customer: NonNullable<Shopper>, address: AddressRecord, params?: object) {
    return this.addPendingChange(
      this.saveAddressChange('addBillingAddress', customer, address, params),
    )
  }

  changeDeliveryAddress(customer: NonNullable<Shopper>, address: AddressRecord, params?: object) {
    return this.addPendingChange(
      this.saveAddressChange('changeDeliveryAddress', customer, address, params),
    )
  }

  changeBillingAddress(customer: NonNullable<Shopper>, address: AddressRecord, params?: object) {
    return this.addPendingChange(
      this.saveAddressChange('changeBillingAddress', customer, address, params),
    )
  }

  removeDeliveryAddress(customer: NonNullable<Shopper>, address: AddressRecord) {
    return this.addPendingChange(this.saveAddressChange('removeDeliveryAddress', customer, address))
  }

  removeBillingAddress(customer: NonNullable<Shopper>, address: AddressRecord) {
    return this.addPendingChange(this.saveAddressChange('removeBillingAddress', customer, address))
  }

  /** The caller needn't wait: if saving fails, the shopper sees why. */
  changePhoneNumber(customer: NonNullable<Shopper>, number: string) {
    return inBackground(this.addPendingChange(this.savePhoneNumber(customer, number)))
  }

  private addPendingChange<Answer>(change: Promise<Answer>): Promise<Answer> {
    const removeChange = () => this.pendingChanges.delete(change)
    this.pendingChanges.add(change)
    change.then(removeChange, removeChange)
    return change
  }

  /**
   * Waits for the changes that have no answer yet, and returns whether these were saved. Called before an order
   * is sent: the order must not go to an address that the shopper has just replaced.
   */
  async waitUntilSaved(): Promise<boolean> {
    const { pendingChanges } = this
    // The loop also waits for changes that begin during the wait.
    while (pendingChanges.size) {
      if (await waitAtMost(SAVE_TIMEOUT_MS, Promise.all(pendingChanges))) continue
      // The caller now warns the shopper. If the shopper orders anyway, the order needn't wait for the same
      // changes a second time.
      pendingChanges.clear()
      return false
    }
    return true
  }

  protected tellListeners() {
    for (const callback of this.onChangeCallBacks) callback(this._customer)
  }
}
