// @vitest-environment jsdom
import { afterAll, expect, test, vi } from 'vitest'
import { FakeClock } from '../../../stand-ins/fake-clock'
import { SeededRandom } from '../../../stand-ins/seeded-random'
import { simulateTabs, Tab } from '../../../stand-ins/tab'
import {
  optionOf,
  type StoredQuantities,
  UnreliableCarts,
} from '../../../stand-ins/unreliable-carts'
import { tracker } from '../../bridge/analytics/analytics-dispatcher'
import * as cookies from '../../bridge/page/own-cookies'
import { WidgetEnd } from '../../bridge/widget-end'
import { orvix } from '../../client/orvix'
import { type StorageService, storage } from '../../common/storage-service'
import { CartPosts, cartPosts } from '../../models/cart-posts'
import { isSigningIn, markSignInDone, runSignIn } from '../../models/signing-in'
import { announceChange } from '../../tools/changes'
import { removeOrdered } from '../checkout/remove-ordered'
import { CartOwner } from './cart-owner'

/**
 * Simulates shoppers who change their carts while requests get lost, overtake each other or take long, and
 * who reload pages, use several tabs and devices, sign in and out, and order. In the end each cart must
 * have exactly the bottles that its shopper wanted. Every shopper has a seed, which repeats her actions.
 */

const SHOPPERS = 1_000
/** In ms: by then every call is answered, and a cart may have changed on another device. */
const LONG = 400_000

const clock = new FakeClock()
/** A timer that goes on when the tab that started it is closed. */
const { setTimeout: setTimeoutOutsideTabs } = globalThis
simulateTabs()
vi.setConfig({ testTimeout: 120_000 })
vi.spyOn(console, 'error').mockImplementation(() => {})
vi.spyOn(Date, 'now').mockImplementation(() => clock.now + 1e9)
vi.spyOn(window, 'postMessage').mockImplementation(() => {})
const keepsCookies = vi.spyOn(cookies, 'keepsCookies')
tracker.provide(() => new Proxy({}, { get: () => () => {} }) as ReturnType<typeof tracker>)
cartPosts.provide(
  () =>
    new Proxy({} as CartPosts, {
      get(_, name: keyof CartPosts) {
        const { posts } = Tab.current as CartTab
        const member = posts[name]
        return typeof member === 'function' ? member.bind(posts) : member
      },
      set: (_, name, value) => Reflect.set((Tab.current as CartTab).posts, name, value),
    }),
)
const kept = new Map<string, unknown>()
storage.provide(
  () =>
    ({
      store: async (key, text) => void kept.set(key, text),
      fetch: async key => kept.get(key),
      remove: async key => void kept.delete(key),
    }) as StorageService,
)
afterAll(() => {
  vi.unstubAllGlobals()
  vi.restoreAllMocks()
})

const ACCOUNTS = ['june', 'ada']
const STORES = ['a', 'b']
const BOTTLES = ['red', 'white', 'cider']
/** By store, the ciders that each account has before its shopper signs in here. */
const CIDERS: Record<string, number> = { a: 2, b: 1 }

/** How many carts had each fault in the end. The benchmark shows these numbers, too. */
const wrong = { lostBottles: 0, tooMany: 0, backAgain: 0 }
type Wrong = keyof typeof wrong

/** By account and store, the bottles that have to be in the cart in the end. A guest's account is ''. */
class Wishes {
  private readonly shelves = new Map<string, StoredQuantities>()

  of(who: string, at: string): StoredQuantities | undefined {
    return this.shelves.get(`${who} ${at}`)
  }

  change(who: string, at: string, id: string, units: number) {
    const shelf = this.of(who, at) ?? new Map()
    this.shelves.set(`${who} ${at}`, shelf.set(id, Math.max(0, (shelf.get(id) ?? 0) + units)))
  }

  /** A guest's bottles go into the account of the shopper who signs in, unless it has as many already. */
  giveGuestsTo(who: string, at: string) {
    const guests = this.of('', at) ?? new Map<string, number>()
    for (const [id, units] of guests) {
      this.change(who, at, id, Math.max(0, units - (this.of(who, at)?.get(id) ?? 0)))
      guests.set(id, 0)
    }
  }

  compare(end: StoredQuantities, who: string, at: string): Wrong[] {
    return BOTTLES.flatMap(id => {
      const [units, wished] = [end.get(id) ?? 0, this.of(who, at)?.get(id)]
      if (units < (wished ?? 0)) return 'lostBottles'
      if (units > (wished ?? 0)) return wished === 0 ? 'backAgain' : 'tooMany'
      return []
    })
  }
}

class CartTab extends Tab {
  readonly posts = new CartPosts()
  owner!: CartOwner

  /** With `isKnownFirst`, the page knows its shopper before it names a store. */
  constructor(store: string, whose: string, isKnownFirst: boolean) {
    super()
    this.run(() => {
      this.owner = new CartOwner(new WidgetEnd('Cart', true), { storeChanged() {} } as never)
      if (whose && isKnownFirst) this.owner.setShopper(whose)
      this.owner.load(store)
      if (whose) this.owner.setShopper(whose)
    })
  }

  get bottles(): StoredQuantities {
    return new Map(this.owner.cart.getProductsList().map(({ id, quantity }) => [id, quantity]))
  }
}

/** Simulates one shopper, and answers the faults of her cart in the end. */
async function shop(seed: number): Promise<Wrong[]> {
  const chance = new SeededRandom(seed)
  const hasCookies = chance.numberBelow(5) > 1
  keepsCookies.mockReturnValue(hasCookies)
  const backend = new UnreliableCarts(chance, hasCookies, setTimeoutOutsideTabs)
  orvix()._performAjaxCall = request => {
    const answer = backend.answer(request)
    const { current: tab } = Tab
    const handedOver = () => tab?.run(() => setTimeout(announceChange))
    answer.then(handedOver, handedOver)
    return answer as never
  }
  clock.dropTimers()
  kept.clear()
  localStorage.clear()

  const wishes = new Wishes()
  let store = 'a'
  /** The account that is signed in; empty for a guest. */
  let whose = ''
  /** The account that was signed out last, whose bottles are still in the cart. */
  let former = ''
  const open = () => new CartTab(store, whose, chance.pick(true, false))
  let tab = open()
  let other = open()
  /** In the phone app there is one tab, and a sign-out empties the cart. */
  const isPhone = chance.pick(true, false)
  if (!hasCookies || isPhone) other.close()
  const wish = (id: string, units: number) => wishes.change(whose, store, id, units)
  const put = (units: number) => {
    const { owner, bottles } = tab
    const id = chance.pick('red', 'white')
    const seen = bottles.get(id) ?? 0
    const quantity = Math.max(0, seen + units)
    if (quantity === seen) return
    const product = { id, option: optionOf(id, store) }
    // A shopper who takes the last bottle out wants none, whatever other devices have put in.
    wish(id, quantity ? quantity - seen : -99)
    void owner.addOrRemove(product, quantity)
  }
  /** All tabs learn that the shopper is signed in. */
  const signedIn = () => {
    markSignInDone()
    for (const open of [tab, other])
      if (!open.isClosed)
        open.run(() => {
          open.owner.setShopper(whose)
          open.owner.load(store)
        })
  }
  const reload = async () => {
    tab.close()
    await clock.advance(300)
    tab = open()
    // The page that waited for the answer to the sign-in is closed.
    if (whose && tab.run(isSigningIn)) tab.run(() => setTimeout(signedIn, 300))
  }
  const actions: Record<string, () => unknown> = {
    'one more': () => put(1),
    'two more': () => {
      put(1)
      put(1)
    },
    'one less': () => put(-1),
    none: () => put(-99),
    reload,
    'a link right after a tap': () => {
      put(1)
      return reload()
    },
    'other tab': async () => {
      if (!hasCookies || isPhone) return
      backend.isReliable = true
      await clock.advance(LONG)
      if (other.isClosed) other = open()
      await clock.advance(LONG)
      backend.isReliable = false
      ;[tab, other] = [other, tab]
    },
    'offer type': () => tab.owner.setOfferType(chance.pick('delivery', 'pick_up', 'shipping')),
    'other store': () => {
      store = store === 'a' ? 'b' : 'a'
      other.close()
      tab.owner.setMerchant(store)
      if (chance.pick(true, false)) tab.owner.load(store)
      else put(1)
    },
    'other device': async () => {
      if (!whose) return
      backend.isReliable = true
      await clock.advance(LONG)
      backend.isReliable = false
      const id = chance.pick('red', 'white')
      const shelf = backend.storedCart(store)
      const had = shelf.get(id) ?? 0
      const units = chance.pick(had + 1, 0)
      wish(id, units - had)
      if (units) shelf.set(id, units)
      else shelf.delete(id)
      tab.run(() => put(1))
      await clock.advance(LONG)
    },
    'sign-in': async () => {
      // Signing in takes longer than loading the cart of a new page.
      if (whose || !hasCookies || tab.owner.cart.stored.isLoading) return
      // The shopper types her password.
      await clock.advance(1_000)
      const who =
        ACCOUNTS.find(name => former && name !== former) ?? chance.pick('june', 'june', 'ada')
      const signIn = tab.run(() =>
        runSignIn(() => {
          // The backend knows the shopper before the page does. Her account's cart joins the guest's.
          backend.signedInShopper = whose = who
          for (const at of STORES) {
            if (!wishes.of(who, at)) {
              backend.storedCart(at).set('cider', CIDERS[at]!)
              wishes.change(who, at, 'cider', CIDERS[at]!)
            }
            wishes.giveGuestsTo(who, at)
          }
          return new Promise(resolve => setTimeout(resolve, chance.pick(300, 3_000, 30_000)))
        }),
      )
      while (!whose) await clock.advance(50)
      void signIn.then(signedIn)
    },
    // The cart stays on the screen, and its bottles belong to the shopper who has signed out.
    'sign-out on a site': async () => {
      if (!whose || isSigningIn() || isPhone) return
      backend.isReliable = true
      await clock.advance(LONG)
      backend.isReliable = false
      former = whose
      backend.signedInShopper = whose = ''
      for (const at of STORES) backend.storedCart(at).clear()
      for (const open of [tab, other]) if (!open.isClosed) open.run(() => open.owner.setShopper())
    },
    'sign-out': async () => {
      if (!whose || isSigningIn() || !isPhone) return
      const { owner } = tab
      const began = clock.now
      await owner.waitUntilSaved()
      // On such a slow network the sign-out itself fails.
      if (clock.now >= began + 30_000) return
      await new Promise(resolve => setTimeoutOutsideTabs(resolve, 100))
      backend.signedInShopper = whose = ''
      owner.setShopper()
      owner.clearAfterSignOut()
    },
    order: async () => {
      const { owner, posts } = tab
      const lines = owner.cart.getProductsList().map(line => ({ ...line }))
      if (!lines.length || !posts.shopperId || owner.cart.stored.isLoading) return
      const at = store
      const ordering = tab
      await posts.pause()
      const isTaken = new Promise(resolve =>
        setTimeoutOutsideTabs(resolve, chance.numberBelow(2_000)),
      )
      void isTaken.then(() => backend.storedCart(at).clear())
      await isTaken
      if (chance.pick(true, false)) {
        // The store answers late, and the shopper goes on shopping.
        await new Promise(resolve => setTimeoutOutsideTabs(resolve, 15_000))
        put(1)
        await new Promise(resolve => setTimeoutOutsideTabs(resolve, 5_000))
      }
      if (ordering.isClosed) return
      posts.resume(
        lines.map(({ id, quantity }) => ({
          product: {
            product_id: id,
            option_id: id,
            merchant_id: at,
            price: 10,
            quantity,
            product_modifiers: [],
          },
        })),
      )
      owner.deviceCarts.remove(at)
      removeOrdered(owner.cart, lines)
      const { owner: others } = other
      void other.run(async () => {
        await others.loading
        removeOrdered(others.cart, lines, false)
      })
      for (const { id, quantity } of lines) wish(id, -quantity)
    },
  }
  for (let step = 0; step < 10; step++) {
    const name = chance.pick(...Object.keys(actions))
    const done = tab.run(actions[name]!)
    if (name === 'order' || name === 'sign-out') await Promise.all([clock.advance(40_000), done])
    else await done
    await clock.advance(chance.pick(0, 50, 300, 1_500, 10_000, LONG))
  }
  backend.isReliable = true
  await clock.advance(LONG)
  if (former && !whose) {
    await tab.run(actions['sign-in']!)
    await clock.advance(LONG)
  }
  // A tab loads changes of other devices with the next change of its own.
  tab.run(() => put(1))
  await clock.advance(LONG)
  const found = new Set<Wrong>()
  const compare = (end: StoredQuantities, who = whose, at = store) => {
    for (const fault of wishes.compare(end, who, at)) found.add(fault)
  }
  compare(tab.bottles)
  tab.close()
  tab = open()
  await clock.advance(LONG)
  compare(tab.bottles)
  if (hasCookies) compare(backend.storedCart(store))
  for (const who of ACCOUNTS)
    for (const at of STORES) if (wishes.of(who, at)) compare(backend.storedCart(at, who), who, at)
  tab.close()
  other.close()
  return [...found]
}

test('1000 carts have the right bottles in spite of lost and late requests', async ({ task }) => {
  const patterns: Record<string, Wrong[]> = {}
  for (let seed = 1; seed <= SHOPPERS; seed++) {
    const found = await shop(seed)
    if (found.length) patterns[`shopper ${seed}`] = found
    for (const fault of found) wrong[fault]++
  }
  Object.assign(task.meta, { wrong })
  expect(patterns).toEqual({})
})
