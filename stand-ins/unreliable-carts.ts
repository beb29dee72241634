import type { CartSyncAction, CartSyncItem } from '../src/client/records/cart'
import type { RequestSettings } from '../src/client/send-request'
import type { SeededRandom } from './seeded-random'
import { Tab } from './tab'

/** Units by bottle. */
export type StoredQuantities = Map<string, number>

/** The carts that a backend keeps, on a bad day: its answers come late, get lost or refuse. */
export class UnreliableCarts {
  isReliable = false
  /** Whose account the browser's cookies open. */
  signedInShopper = ''
  private readonly carts = new Map<string, StoredQuantities>()

  constructor(
    private readonly chance: SeededRandom,
    private readonly keepsCookies: boolean,
    /** Goes on when a tab is closed. */
    private readonly later: typeof setTimeout,
  ) {}

  storedCart(store: string, whose = this.signedInShopper): StoredQuantities {
    const key = `${whose} ${store}`
    const shelf = this.carts.get(key) ?? new Map()
    if (whose || this.keepsCookies) this.carts.set(key, shelf)
    return shelf
  }

  async answer({ url, type, data }: RequestSettings): Promise<unknown> {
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
    const fate = this.isReliable ? 'well' : this.chance.pick(...fates)
    await this.pause(300)
    const store = /customer\/(\w+)\.json/.exec(url)![1]!
    const isRefused = fate === 'refused' && type === 'GET'
    const answer = fate === 'lost' || isRefused ? undefined : this.work(store, type, data)
    await this.pause(20_000)
    // Nobody is there any more.
    if (tab?.isClosed) return new Promise(() => {})
    if (isRefused) return { result: 1, description: 'Not now.' }
    if (fate === 'lost' || fate === 'answer lost') throw { status: 0, statusText: 'error' }
    return answer
  }

  private pause(longest: number) {
    const { chance, isReliable } = this
    const wait =
      isReliable || chance.numberBelow(10) > 1
        ? chance.numberBelow(300)
        : chance.numberBelow(longest)
    return new Promise(resolve => this.later(resolve, wait))
  }

  private work(store: string, type: string, data?: object) {
    const shelf = this.storedCart(store)
    if (type === 'GET') return { result: 0, data: { cart: { items: itemsOf(shelf, store) } } }
    const { actions, cart_content: lines } = data as CartPost
    if (!tellsItsChange(actions, lines)) return { result: 0 }
    shelf.clear()
    for (const { option_id, quantity } of lines) shelf.set(option_id, quantity)
    return { result: 0 }
  }
}

interface CartPost {
  actions: CartSyncAction[]
  cart_content: CartSyncItem[]
}

/** An empty list is left out of a request: without an action, that of an emptied cart would hold nothing. */
function tellsItsChange([action, ...others]: CartSyncAction[], lines: CartSyncItem[]): boolean {
  if (!action || others.length) return false
  const line = lines.find(({ option_id }) => option_id === action.option_id)
  return action.action === 'removeProduct' ? !line : line?.quantity === action.quantity
}

function itemsOf(shelf: StoredQuantities, store: string) {
  return [...shelf].map(([id, quantity]) => ({
    product: { id, merchants: [{ id: store, product_options: [optionOf(id, store)] }] },
    option_id: id,
    quantity,
  }))
}

export const optionOf = (id: string, store: string) => ({
  option_id: id,
  merchant_id: store,
  price: 10,
})
