import type { CustomerCopy } from '../models/customer-account'
import { isPresent } from '../tools/is-blank'
import { StoreCredit } from './store-credit'

/** An empty record until it is known who shops here, null when it is nobody. */
export type HeldCustomer = Partial<CustomerCopy> | null

type Listener<Held> = (customer: Held) => void

/**
 * What every screen needs to know of the shopper, whether its own window signs her in or another
 * one does. Screens ask again when they draw: the customer is replaced while they show.
 */
export abstract class CustomerHolder<Held extends HeldCustomer> extends StoreCredit {
  protected _customer = {} as Held
  private readonly onChangeCallBacks: Listener<Held>[] = []
  /** What she has changed of herself here, as long as its answer is on the way. An order waits for it. */
  readonly unsaved = new Set<Promise<unknown>>()

  getCustomer(): Held {
    return this._customer
  }

  protected get credited() {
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

  /** Tells at once who it is now, and of every change. */
  onChange(callback: Listener<Held>) {
    this.onChangeCallBacks.push(callback)
    callback(this._customer)
  }

  getProfileImage(): string | undefined {
    if (!this.loggedIn()) return undefined
    return this._customer?.image || 'images/Profile-default.png'
  }

  /** Words with which she can invite friends to her store. */
  getInviteMessage(): string | undefined {
    return this._customer?.referralProgram?.invite_message
  }

  protected tellListeners() {
    for (const callback of this.onChangeCallBacks) callback(this._customer)
  }
}
