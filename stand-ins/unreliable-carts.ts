import { API_ERROR } from '../src/client/api-result'
import type { CartSyncAction, CartSyncItem } from '../src/client/records/cart'
import type { RequestSettings } from '../src/client/send-request'
import type { SeededRandom } from './seeded-random'
import { Tab } from './tab'

/** The number of bottles by option id. */
export type StoredQuantities = Map<string, number>

/**
 * The backend's sign-in status and stored carts, with random faults: answers come late, get lost or refuse the
 * request.
 */
export class UnreliableCarts {
  isReliable = false
  /** Whether all requests get lost. */
  isOffline = false
  /** The id of the shopper who is signed in to the browser; empty for a guest. */
  signedInShopper = ''
  private readonly carts = new Map<string, StoredQuantities>()

  constructor(
    private readonly random: SeededRandom,
    /** Without cookies the backend can't find a guest's cart again. */
    private readonly keepsCookies: boolean,
    /** The backend's timer. Unlike the timers of a simulated tab, it goes on after the tab is closed. */
    private readonly backendSetTimeout: typeof setTimeout,
    /** Whether the backend also keeps the carts of guests. If not, it refuses their requests. */
    private readonly keepsGuestCarts = true,
  ) {}

  storedCart(storeId: string, shopper = this.signedInShopper): StoredQuantities {
    const key = `${shopper} ${storeId}`
    const cart = this.carts.get(key) ?? new Map()
    if (shopper || this.keepsCookies) this.carts.set(key, cart)
    return cart
  }

  /** Says who is signed in, like `Customer.fromCookie`: rejects with null if nobody is. */
  async findShopper(): Promise<{ id: string }> {
    const id = await this.perform(false, () => this.signedInShopper)
    if (!id) throw null
    return { id: id as string }
  }

  answer({ url, type, data }: RequestSettings): Promise<unknown> {
    const storeId = /customer\/(\w+)\.json/.exec(url)![1]!
    return this.perform(type === 'GET', () => this.performRequest(storeId, type, data))
  }

  /** Runs the work after a while, if the request doesn't get lost, and answers even later. */
  private async perform(canBeRefused: boolean, work: () => unknown): Promise<unknown> {
    const tab = Tab.current
    const fates = [
      'well',
      'well',
      'well',
      'well',
      'well',
      'refused',
      'lost',
      'answer lost',
    ] as const
    const usualFate = this.isReliable ? 'well' : this.random.pick(...fates)
    const fate = this.isOffline ? 'lost' : usualFate
    await this.pause(300)
    const isRefused = fate === 'refused' && canBeRefused
    const answer = fate === 'lost' || isRefused ? undefined : work()
    await this.pause(20_000)
    // A closed tab never receives the answer.
    if (tab?.isClosed) return new Promise(() => {})
    if (tab?.isLeft) {
      // Browsers abort the requests of a page that they keep for the way back.
      await new Promise<void>(resolve => tab.runTimer(resolve))
      throw { status: 0, statusText: 'error' }
    }
    if (isRefused) return { result: 1, description: 'Not now.' }
    if (fate === 'lost' || fate === 'answer lost') throw { status: 0, statusText: 'error' }
    return answer
  }

  private pause(longest: number) {
    const { random, isReliable } = this
    const wait =
      isReliable || random.decimalBelow(10) > 1
        ? random.decimalBelow(300)
        : random.decimalBelow(longest)
    return new Promise(resolve => this.backendSetTimeout(resolve, wait))
  }

  private performRequest(storeId: string, type: string, data?: object) {
    if (!this.signedInShopper && !this.keepsGuestCarts)
      return { result: API_ERROR.authorizationError, description: 'Please sign in first.' }
    const cart = this.storedCart(storeId)
    if (type === 'GET') return { result: 0, data: { cart: { items: itemsOf(cart, storeId) } } }
    const { actions, cart_content: lines } = data as CartPost
    if (!hasMatchingAction(actions, lines)) return { result: 0 }
    cart.clear()
    for (const { option_id, quantity } of lines) cart.set(option_id, quantity)
    return { result: 0 }
  }
}

interface CartPost {
  actions: CartSyncAction[]
  cart_content: CartSyncItem[]
}

/** The backend ignores a posted cart unless the request names one change, and the cart contains it. */
function hasMatchingAction([action, ...others]: CartSyncAction[], lines: CartSyncItem[]): boolean {
  if (!action || others.length) return false
  const line = lines.find(({ option_id }) => option_id === action.option_id)
  return action.action === 'removeProduct' ? !line : line?.quantity === action.quantity
}

function itemsOf(cart: StoredQuantities, storeId: string) {
  return [...cart].map(([id, quantity]) => ({
    product: { id, merchants: [{ id: storeId, product_options: [createOption(id, storeId)] }] },
    option_id: id,
    quantity,
  }))
}

export const createOption = (id: string, storeId: string) => ({
  option_id: id,
  merchant_id: storeId,
  price: 10,
})
