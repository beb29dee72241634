import type { AddressRecord } from '../client/records/address'
import type { CustomerCopy } from '../models/customer-account'
import { inBackground } from '../tools/in-background'
import { isPresent } from '../tools/is-blank'
import { withTimeout } from '../tools/with-timeout'
import { StoreCredit } from './store-credit'

/** An empty record until it is known who shops here, null when it is nobody. */
export type HeldCustomer = Partial<CustomerCopy> | null

type Listener<Held> = (customer: Held) => void

export type AddressChange = `${'add' | 'change' | 'remove'}${'Delivery' | 'Billing'}Address`

/** A change that takes longer may never have arrived. */
const SAVED_WITHIN = 10_000

/** The shopper as screens know her, whichever window owns her. */
export type Customers = Pick<CustomerHolder<HeldCustomer>, keyof CustomerHolder<HeldCustomer>>

/**
 * What every screen needs to know of the shopper and to change of her, whether its own window signs her
 * in or another one does. Screens ask again when they draw: the customer is replaced while they show.
 */
export abstract class CustomerHolder<Held extends HeldCustomer> extends StoreCredit {
  protected _customer = {} as Held
  private readonly onChangeCallBacks: Listener<Held>[] = []
  /** What she has changed of herself here, as long as its answer is on the way. */
  private readonly unsaved = new Set<Promise<unknown>>()

  /** Makes a change of her addresses where she is kept. A failure has been told when it comes. */
  protected abstract sendAddress(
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

  protected get creditOwner() {
    return this._customer
  }

  loggedIn(): boolean {
    return isPresent(this._customer)
  }

  /** Until it is known, a screen shows neither a greeting nor the way to sign in. */
  whoIsIt(): 'not known yet' | 'nobody' | 'somebody' {
    if (this.loggedIn()) return 'somebody'
    return this._customer ? 'not known yet' : 'nobody'
  }

  /** Settles once that is known. */
  async waitUntilKnown(): Promise<void> {
    if (this.whoIsIt() !== 'not known yet') return
    await new Promise<void>(resolve =>
      this.onChange(() => this.whoIsIt() !== 'not known yet' && resolve()),
    )
  }

  /** Tells at once who it is now, and of every change. */
  onChange(callback: Listener<Held>) {
    this.onChangeCallBacks.push(callback)
    callback(this._customer)
  }

  /** Her picture, or the one that the widget host has for everybody. */
  getProfileImage(): string | undefined {
    return this.loggedIn() ? this._customer?.image || 'images/Profile-default.png' : undefined
  }

  /** Words with which she can invite friends to her store. */
  getInviteMessage(): string | undefined {
    return this._customer?.referralProgram?.invite_message
  }

  addDeliveryAddress(customer: NonNullable<Held>, address: AddressRecord, params?: object) {
    return this.save(this.sendAddress('addDeliveryAddress', customer, address, params))
  }

  addBillingAddress(customer: NonNullable<Held>, address: AddressRecord, params?: object) {
    return this.save(this.sendAddress('addBillingAddress', customer, address, params))
  }

  changeDeliveryAddress(customer: NonNullable<Held>, address: AddressRecord, params?: object) {
    return this.save(this.sendAddress('changeDeliveryAddress', customer, address, params))
  }

  changeBillingAddress(customer: NonNullable<Held>, address: AddressRecord, params?: object) {
    return this.save(this.sendAddress('changeBillingAddress', customer, address, params))
  }

  removeDeliveryAddress(customer: NonNullable<Held>, address: AddressRecord) {
    return this.save(this.sendAddress('removeDeliveryAddress', customer, address))
  }

  removeBillingAddress(customer: NonNullable<Held>, address: AddressRecord) {
    return this.save(this.sendAddress('removeBillingAddress', customer, address))
  }

  /** A form need not wait for it: she is told what went wrong. */
  changePhoneNumber(customer: NonNullable<Held>, number: string) {
    return inBackground(this.save(this.sendPhoneNumber(customer, number)))
  }

  private save<Answer>(change: Promise<Answer>): Promise<Answer> {
    const end = () => this.unsaved.delete(change)
    this.unsaved.add(change)
    change.then(end, end)
    return change
  }

  /**
   * Waits for what she has just changed, and tells whether all of it has arrived: nobody who has chosen
   * another address has her order sent to the last one.
   */
  async waitUntilSaved(): Promise<boolean> {
    const { unsaved } = this
    // Another change may begin during the wait.
    while (unsaved.size) {
      if (await withTimeout(SAVED_WITHIN, Promise.all(unsaved))) continue
      unsaved.clear() // She is told once.
      return false
    }
    return true
  }

  protected tellListeners() {
    for (const callback of this.onChangeCallBacks) callback(this._customer)
  }
}
