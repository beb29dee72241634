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
import { WidgetEndpoint } from '../../bridge/widget-endpoint'
import { orvix } from '../../client/orvix'
import { type StorageService, storage } from '../../common/storage-service'
import { CartPosts, cartPosts } from '../../models/cart-posts'
import { isSigningIn, markSignInDone, runSignIn } from '../../models/signing-in'
import { announceChange } from '../../tools/changes'
import { removeOrdered } from '../checkout/remove-ordered'
import { CartOwner } from './cart-owner'

/**
 * Simulates shoppers who change their carts while requests get lost, overtake each other or take long. They
 * also reload pages, use several tabs and devices, sign in and out, and order. In the end each cart must have
 * exactly the bottles that its shopper wanted. Each shopper has a number, the seed, with which her actions
 * can be repeated.
 */

const SHOPPERS = 1_000
/**
 * In ms: after this time every call has its answer or has timed out, and each page loads the stored cart
 * again before a change.
 */
const LONG = 400_000

const clock = new FakeClock()
/** The real `setTimeout`. Its timers go on when the tab that started them is closed. */
const { setTimeout: setTimeoutOutsideTabs } = globalThis
simulateTabs()
vi.setConfig({ testTimeout: 120_000 })
vi.spyOn(console, 'error').mockImplementation(() => {})
vi.spyOn(Date, 'now').mockImplementation(() => clock.now + 1e9)
vi.spyOn(window, 'postMessage').mockImplementation(() => {})
const canStoreCookies = vi.spyOn(cookies, 'canStoreCookies')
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
/**
 * For each store, the number of ciders that an account has in its cart before its shopper signs in for the
 * first time.
 */
const CIDERS: Record<string, number> = { a: 2, b: 1 }

/**
 * How many carts had each fault in the end. `npm run bench` shows these numbers, too. Bottles are "back
 * again" if the shopper had taken them out or ordered them.
 */
const faultCounts = { lostBottles: 0, tooMany: 0, backAgain: 0 }
type Fault = keyof typeof faultCounts

/**
 * The bottles that each account has to have in its cart at each store in the end. A guest's account is ''.
 */
class Wishes {
  private readonly byCart = new Map<string, StoredQuantities>()

  of(who: string, at: string): StoredQuantities | undefined {
    return this.byCart.get(`${who} ${at}`)
  }

  change(who: string, at: string, id: string, units: number) {
    const shelf = this.of(who, at) ?? new Map()
    this.byCart.set(`${who} ${at}`, shelf.set(id, Math.max(0, (shelf.get(id) ?? 0) + units)))
  }

  /**
   * Adds a guest's bottles to the account of the shopper who signs in. Bottles that the account has already
   * count only once.
   */
  giveGuestsTo(who: string, at: string) {
    const guests = this.of('', at) ?? new Map<string, number>()
    for (const [id, units] of guests) {
      this.change(who, at, id, Math.max(0, units - (this.of(who, at)?.get(id) ?? 0)))
      guests.set(id, 0)
    }
  }

  compare(end: StoredQuantities, who: string, at: string): Fault[] {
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

  /** `isKnownFirst` says whether the page knows its shopper before it knows its store. */
  constructor(storeId: string, account: string, isKnownFirst: boolean) {
    super()
    this.run(() => {
      this.owner = new CartOwner(new WidgetEndpoint('Cart', true), { storeChanged() {} } as never)
      if (account && isKnownFirst) this.owner.setShopper(account)
      this.owner.load(storeId)
      if (account) this.owner.setShopper(account)
    })
  }

  get bottles(): StoredQuantities {
    return new Map(this.owner.cart.getProductsList().map(({ id, quantity }) => [id, quantity]))
  }
}

/** Simulates one shopper, and returns the faults of her carts in the end. */
async function shop(seed: number): Promise<Fault[]> {
  const chance = new SeededRandom(seed)
  const hasCookies = chance.numberBelow(5) > 1
  canStoreCookies.mockReturnValue(hasCookies)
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
  let storeId = 'a'
  /** The account that is signed in; empty for a guest. */
  let account = ''
  /** The account that was signed out last. Its bottles are still in the cart. */
  let formerAccount = ''
  const open = () => new CartTab(storeId, account, chance.pick(true, false))
  let tab = open()
  let other = open()
  /** Whether the shopper uses the phone app. It has only one tab, and a sign-out empties its cart. */
  const isPhone = chance.pick(true, false)
  if (!hasCookies || isPhone) other.close()
  const wish = (id: string, units: number) => wishes.change(account, storeId, id, units)
  const changeWine = (units: number) => {
    const { owner, bottles } = tab
    const id = chance.pick('red', 'white')
    const seen = bottles.get(id) ?? 0
    const quantity = Math.max(0, seen + units)
    if (quantity === seen) return
    const product = { id, option: optionOf(id, storeId) }
    // A shopper who takes out the last bottle wants none, even if another device has added some.
    wish(id, quantity ? quantity - seen : -99)
    void owner.addOrRemove(product, quantity)
  }
  /** Tells all tabs that the shopper is signed in. */
  const signedIn = () => {
    markSignInDone()
    for (const open of [tab, other])
      if (!open.isClosed)
        open.run(() => {
          open.owner.setShopper(account)
          open.owner.load(storeId)
        })
  }
  const reload = async () => {
    tab.close()
    await clock.advance(300)
    tab = open()
    // The page that waited for the answer to the sign-in is closed, so the new page finds out by itself.
    if (account && tab.run(isSigningIn)) tab.run(() => setTimeout(signedIn, 300))
  }
  const actions: Record<string, () => unknown> = {
    'one more': () => changeWine(1),
    'two more': () => {
      changeWine(1)
      changeWine(1)
    },
    'one less': () => changeWine(-1),
    none: () => changeWine(-99),
    reload,
    'a link right after a tap': () => {
      changeWine(1)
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
      storeId = storeId === 'a' ? 'b' : 'a'
      other.close()
      tab.owner.setMerchant(storeId)
      if (chance.pick(true, false)) tab.owner.load(storeId)
      else changeWine(1)
    },
    'other device': async () => {
      if (!account) return
      backend.isReliable = true
      await clock.advance(LONG)
      backend.isReliable = false
      const id = chance.pick('red', 'white')
      const shelf = backend.storedCart(storeId)
      const had = shelf.get(id) ?? 0
      const units = chance.pick(had + 1, 0)
      wish(id, units - had)
      if (units) shelf.set(id, units)
      else shelf.delete(id)
      tab.run(() => changeWine(1))
      await clock.advance(LONG)
    },
    'sign-in': async () => {
      // No shopper signs in so fast that the cart of a new page is still loading.
      if (account || !hasCookies || tab.owner.cart.sync.isLoading) return
      // The shopper types her password.
      await clock.advance(1_000)
      const who =
        ACCOUNTS.find(name => formerAccount && name !== formerAccount) ??
        chance.pick('june', 'june', 'ada')
      const signIn = tab.run(() =>
        runSignIn(() => {
          // The backend signs the shopper in before the page knows it. Her account's cart and the guest's
          // become one.
          backend.signedInShopper = account = who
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
      while (!account) await clock.advance(50)
      void signIn.then(signedIn)
    },
    // Here the cart stays on the screen, and its bottles remain those of the shopper who has signed out.
    'sign-out on a site': async () => {
      if (!account || isSigningIn() || isPhone) return
      backend.isReliable = true
      await clock.advance(LONG)
      backend.isReliable = false
      formerAccount = account
      backend.signedInShopper = account = ''
      for (const at of STORES) backend.storedCart(at).clear()
      for (const open of [tab, other]) if (!open.isClosed) open.run(() => open.owner.setShopper())
    },
    'sign-out': async () => {
      if (!account || isSigningIn() || !isPhone) return
      const { owner } = tab
      const began = clock.now
      await owner.waitUntilSaved()
      // On a network as slow as this, the sign-out itself fails.
      if (clock.now >= began + 30_000) return
      await new Promise(resolve => setTimeoutOutsideTabs(resolve, 100))
      backend.signedInShopper = account = ''
      owner.setShopper()
      owner.clearAfterSignOut()
    },
    order: async () => {
      const { owner, posts } = tab
      const lines = owner.cart.getProductsList().map(line => ({ ...line }))
      if (!lines.length || !posts.shopperId || owner.cart.sync.isLoading) return
      const at = storeId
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
        changeWine(1)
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
        await others.pendingLoad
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
  if (formerAccount && !account) {
    await tab.run(actions['sign-in']!)
    await clock.advance(LONG)
  }
  // A tab loads the changes of other devices only before its own next change.
  tab.run(() => changeWine(1))
  await clock.advance(LONG)
  const found = new Set<Fault>()
  const compare = (end: StoredQuantities, who = account, at = storeId) => {
    for (const fault of wishes.compare(end, who, at)) found.add(fault)
  }
  compare(tab.bottles)
  tab.close()
  tab = open()
  await clock.advance(LONG)
  compare(tab.bottles)
  if (hasCookies) compare(backend.storedCart(storeId))
  for (const who of ACCOUNTS)
    for (const at of STORES) if (wishes.of(who, at)) compare(backend.storedCart(at, who), who, at)
  tab.close()
  other.close()
  return [...found]
}

test('1000 carts have the right bottles in spite of lost and late requests', async ({ task }) => {
  const patterns: Record<string, Fault[]> = {}
  for (let seed = 1; seed <= SHOPPERS; seed++) {
    const found = await shop(seed)
    if (found.length) patterns[`shopper ${seed}`] = found
    for (const fault of found) faultCounts[fault]++
  }
  Object.assign(task.meta, { faultCounts })
  expect(patterns).toEqual({})
})
