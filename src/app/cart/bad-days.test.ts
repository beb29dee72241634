// @vitest-environment jsdom
import { afterAll, expect, test, vi } from 'vitest'
import { FakeClock } from '../../../stand-ins/fake-clock'
import { SeededRandom } from '../../../stand-ins/seeded-random'
import { simulateTabs, Tab } from '../../../stand-ins/tab'
import {
  createOption,
  type StoredQuantities,
  UnreliableCarts,
} from '../../../stand-ins/unreliable-carts'
import { tracker } from '../../bridge/analytics/analytics-dispatcher'
import * as cookies from '../../bridge/page/own-cookies'
import { WidgetEndpoint } from '../../bridge/widget-endpoint'
import { orvix } from '../../client/orvix'
import { type StorageService, storage } from '../../common/storage-service'
import { CartSender, cartSender } from '../../models/cart-sender'
import { recognizeShopper, rememberShopper } from '../../models/recognized-shopper'
import { isSigningIn, runSignIn } from '../../models/sign-in-lock'
import { announceChange } from '../../tools/changes'
import { removeOrdered } from '../checkout/remove-ordered'
import { CartService } from './cart-service'

/**
 * Simulates shoppers who change their carts while requests get lost, overtake each other or take long. They
 * also reload pages, use several tabs and devices, sign in and out, and order. In the end each cart must have
 * exactly the bottles that its shopper wanted. Each shopper has a number, the seed: the same seed always
 * leads to the same actions.
 */

const FIRST_SHOPPER = Number(process.env.FIRST_SHOPPER ?? 1)
const SHOPPER_COUNT = Number(process.env.SHOPPER_COUNT ?? 1_000)
/** How many things each shopper does. */
const STEP_COUNT = Number(process.env.STEP_COUNT ?? 10)
/**
 * After this time, every request has an answer or has timed out, and a page loads its cart from the backend
 * again before the next change.
 */
const SETTLING_MS = 400_000

// Each page has its own changes. A closed page learns of none.
vi.mock(import('../../tools/changes'), async importOriginal => {
  const { onAnyChange, ...others } = await importOriginal()
  return {
    ...others,
    onAnyChange(listener) {
      const { current: tab } = Tab
      const stop = onAnyChange(() => {
        if (tab?.isClosed) stop()
        else if (tab) tab.runTimer(listener)
        else listener()
      })
      return stop
    },
  }
})

const clock = new FakeClock()
/** The fake clock's `setTimeout`. Its timers also fire if the tab that started them is closed. */
const { setTimeout: setTimeoutOutsideTabs } = globalThis
simulateTabs()
vi.setConfig({ testTimeout: 1_200_000 })
vi.spyOn(console, 'error').mockImplementation(() => {})
/** By how much the device's clock is slow, in ms. */
let clockDelay = 0
vi.spyOn(Date, 'now').mockImplementation(() => clock.now + 1e9 - clockDelay)
vi.spyOn(window, 'postMessage').mockImplementation(() => {})
const canStoreCookies = vi.spyOn(cookies, 'canStoreCookies')
tracker.provide(() => new Proxy({}, { get: () => () => {} }) as ReturnType<typeof tracker>)
cartSender.provide(
  () =>
    new Proxy({} as CartSender, {
      get(_, name: keyof CartSender) {
        const { ownCartSender } = Tab.current as CartTab
        const member = ownCartSender[name]
        return typeof member === 'function' ? member.bind(ownCartSender) : member
      },
      set: (_, name, value) => Reflect.set((Tab.current as CartTab).ownCartSender, name, value),
    }),
)
const storedTexts = new Map<string, unknown>()
storage.provide(
  () =>
    ({
      store: async (key, text) => void storedTexts.set(key, text),
      fetch: async key => storedTexts.get(key) ?? null,
      remove: async key => void storedTexts.delete(key),
    }) as StorageService,
)
afterAll(() => {
  vi.unstubAllGlobals()
  vi.restoreAllMocks()
})

const ACCOUNTS = ['june', 'ada']
const STORES = ['1', '2']
const BOTTLES = ['red', 'white', 'cider']
/** By store id: how many ciders an account's stored cart has when its shopper first signs in here. */
const CIDERS_BEFORE_SIGN_IN: Record<string, number> = { 1: 2, 2: 1 }

/**
 * How many carts had each fault in the end. `npm run bench` shows these numbers, too. Bottles are `backAgain`
 * if the shopper has taken them out or ordered them, and the cart still has them.
 */
const faultCounts = { lostBottles: 0, tooMany: 0, backAgain: 0 }
type Fault = keyof typeof faultCounts

/**
 * The bottles that each account has to have in its cart at each store in the end. A guest's account is ''.
 */
class Wishes {
  private readonly byCart = new Map<string, StoredQuantities>()

  wishedBottles(who: string, at: string): StoredQuantities | undefined {
    return this.byCart.get(`${who} ${at}`)
  }

  change(who: string, at: string, id: string, units: number) {
    const quantities = this.wishedBottles(who, at) ?? new Map()
    this.byCart.set(
      `${who} ${at}`,
      quantities.set(id, Math.max(0, (quantities.get(id) ?? 0) + units)),
    )
  }

  /**
   * Adds a guest's bottles to the account of the shopper who signs in. Bottles that are in both carts count
   * once: 3 of the guest's and 1 of the account's make 3.
   */
  moveGuestsBottlesTo(who: string, at: string) {
    const guests = this.wishedBottles('', at) ?? new Map<string, number>()
    for (const [id, units] of guests) {
      this.change(who, at, id, Math.max(0, units - (this.wishedBottles(who, at)?.get(id) ?? 0)))
      guests.set(id, 0)
    }
  }

  findFaults(end: StoredQuantities, who: string, at: string): Fault[] {
    return BOTTLES.flatMap(id => {
      const [units, wished] = [end.get(id) ?? 0, this.wishedBottles(who, at)?.get(id)]
      if (units < (wished ?? 0)) return 'lostBottles'
      if (units > (wished ?? 0)) return wished === 0 ? 'backAgain' : 'tooMany'
      return []
    })
  }
}

class CartTab extends Tab {
  readonly ownCartSender = this.run(() => new CartSender())
  cartService!: CartService
  private isTold = false

  constructor(
    storeId: string,
    private readonly backend: UnreliableCarts,
    private readonly onSignInFound: (found: CartTab) => void,
  ) {
    super()
    const { ownCartSender } = this
    // On the way back to a page, its account doesn't know yet who has signed in on the next page.
    ownCartSender.isStillSignedIn = async () => Boolean(ownCartSender.shopperId)
    this.run(() => {
      this.cartService = new CartService(new WidgetEndpoint('Cart', true), {
        onStoreChange() {},
      } as never)
      this.cartService.load(storeId)
      void this.findShopper()
    })
  }

  /**
   * Asks the backend who is signed in, and tells the cart, like the account on the same page. Without an answer, the
   * account takes everybody for a guest, and asks again later.
   */
  async findShopper() {
    for (let pause = 5_000; !this.isClosed; pause *= 2) {
      const wasSigningIn = isSigningIn()
      const id = await recognizeShopper(() => this.backend.findShopper()).then(
        shopper => shopper.id,
        failure => (failure === null ? '' : undefined),
      )
      if (id !== undefined || !this.ownCartSender.shopperId) this.tell(id)
      // The page that began the sign-in was closed before it could tell the other tabs.
      if (id && wasSigningIn) this.onSignInFound(this)
      if (id !== undefined) return
      await new Promise(resolve => setTimeout(resolve, pause))
    }
  }

  tell(shopperId?: string) {
    if (this.isClosed) return
    const { cartService, isTold } = this
    this.isTold = true
    this.run(() => {
      cartService.setShopper(shopperId || undefined)
      // After a sign-in on a page that is open, the merchant's page also asks for the stored cart.
      if (shopperId && isTold) cartService.load(cartService.storeId)
    })
  }

  get bottles(): StoredQuantities {
    return new Map(
      this.cartService.cart.getProductsList().map(({ id, quantity }) => [id, quantity]),
    )
  }
}

/** Returns the faults that the shopper's carts have in the end. */
async function simulateShopper(seed: number, keepsGuestCarts: boolean): Promise<Fault[]> {
  const chance = new SeededRandom(seed)
  const hasCookies = chance.decimalBelow(5) > 1
  canStoreCookies.mockReturnValue(hasCookies)
  const backend = new UnreliableCarts(chance, hasCookies, setTimeoutOutsideTabs, keepsGuestCarts)
  orvix()._performAjaxCall = request => {
    const answer = backend.answer(request)
    const { current: tab } = Tab
    const redrawSoon = () => tab?.run(() => setTimeout(announceChange))
    answer.then(redrawSoon, redrawSoon)
    return answer as never
  }
  clock.dropTimers()
  clockDelay = 0
  storedTexts.clear()
  localStorage.clear()

  /** A merchant's own code may write the ids of stores as numbers, in spite of their type. */
  const idOnPage = (id: string) => (seed % 2 ? id : (Number(id) as never))

  const wishes = new Wishes()
  let storeId = '1'
  /** The account that is signed in; empty for a guest. */
  let account = ''
  /** The account that was signed out last. On a merchant's site, its bottles stay in the cart. */
  let formerAccount = ''
  const tabsBeforeSignOut = new Set<Tab>()
  const open = () => new CartTab(storeId, backend, found => tellOtherTabs(found))
  let tab = open()
  let otherTab = open()
  /** Whether the shopper uses the phone app. It has only one tab, and a sign-out empties its cart. */
  const isPhone = chance.pick(true, false)
  if (!hasCookies || isPhone) otherTab.close()
  const wish = (id: string, units: number) => wishes.change(account, storeId, id, units)
  const changeWine = (units: number) => {
    const { cartService, bottles } = tab
    const id = chance.pick('red', 'white')
    const seen = bottles.get(id) ?? 0
    const quantity = Math.max(0, seen + units)
    if (quantity === seen) return
    const product = { id, option: createOption(id, idOnPage(storeId)) }
    // A shopper who takes out the last bottle wants none, even if another device has added some.
    wish(id, quantity ? quantity - seen : -99)
    void cartService.addOrRemove(product, quantity)
  }
  /** After a sign-in or a sign-out on one page, the pages in other tabs ask the backend who is signed in. */
  const tellTabs = (here: CartTab) => {
    rememberShopper(account)
    here.tell(account)
    tellOtherTabs(here)
  }
  const tellOtherTabs = (here: CartTab) => {
    for (const other of [tab, otherTab])
      if (other !== here && !other.isClosed) void other.run(() => other.findShopper())
  }
  const reload = async () => {
    tab.close()
    await clock.advance(300)
    tab = open()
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
    'way back': async () => {
      // Browsers don't show a page again if somebody has signed out since it was opened: it reloads.
      if (isSigningIn() || tabsBeforeSignOut.has(tab)) return
      const left = tab
      left.leave()
      await clock.advance(300)
      tab = open()
      await clock.advance(chance.pick(1_500, SETTLING_MS))
      tab.run(() => changeWine(chance.pick(1, -1)))
      await clock.advance(chance.pick(300, 1_500, SETTLING_MS))
      // A guest may sign in on the next page, and order.
      if (!account && hasCookies && chance.pick(true, false)) {
        backend.isReliable = true
        for (const step of ['sign-in', 'order']) {
          await clock.advance(SETTLING_MS)
          const done = tab.run(actions[step]!)
          await Promise.all([clock.advance(40_000), done])
        }
        backend.isReliable = false
      }
      tab.close()
      tab = left
      tab.comeBack()
      void tab.run(() => tab.findShopper())
      tab.run(() => tab.cartService.catchUp())
      await clock.advance(400)
      backend.isReliable = true
      tab.run(() => changeWine(chance.pick(1, -1)))
      await clock.advance(SETTLING_MS)
      backend.isReliable = false
    },
    'other tab': async () => {
      if (!hasCookies || isPhone) return
      backend.isReliable = true
      await clock.advance(SETTLING_MS)
      if (otherTab.isClosed) otherTab = open()
      await clock.advance(SETTLING_MS)
      backend.isReliable = false
      ;[tab, otherTab] = [otherTab, tab]
    },
    'offer type': () =>
      tab.cartService.setOfferType(chance.pick('delivery', 'pick_up', 'shipping')),
    'other store': () => {
      const formerStoreId = storeId
      storeId = storeId === '1' ? '2' : '1'
      otherTab.close()
      // A merchant's page may name one store, and then add a bottle of another.
      const namedStoreId = chance.pick(storeId, storeId, formerStoreId)
      tab.cartService.setMerchant(idOnPage(namedStoreId))
      const isLoaded = chance.pick(true, false)
      if (isLoaded) tab.cartService.load(idOnPage(namedStoreId))
      if (!isLoaded || namedStoreId !== storeId) changeWine(1)
    },
    'other device': async () => {
      if (!account) return
      backend.isReliable = true
      await clock.advance(SETTLING_MS)
      backend.isReliable = false
      // Somebody may have set this device's clock back.
      if (!isSigningIn()) clockDelay += chance.pick(0, 3_600_000)
      const id = chance.pick('red', 'white')
      const quantities = backend.storedCart(storeId)
      const had = quantities.get(id) ?? 0
      const units = chance.pick(had + 1, 0)
      wish(id, units - had)
      if (units) quantities.set(id, units)
      else quantities.delete(id)
      tab.run(() => changeWine(1))
      await clock.advance(SETTLING_MS)
    },
    // The shopper changes the cart in a dead spot, and then on another device.
    'no network': async () => {
      if (!account || isSigningIn()) return
      backend.isReliable = true
      await clock.advance(SETTLING_MS)
      tab.run(() => changeWine(1))
      await clock.advance(1_000)
      backend.isOffline = true
      tab.run(() => changeWine(1))
      await clock.advance(60_000)
      const quantities = backend.storedCart(storeId)
      quantities.set('cider', (quantities.get('cider') ?? 0) + 1)
      wish('cider', 1)
      backend.isOffline = false
      await clock.advance(SETTLING_MS)
      backend.isReliable = false
    },
    'sign-in': async () => {
      if (account || !hasCookies) return
      // The shopper types a password.
      await clock.advance(1_000)
      const who =
        ACCOUNTS.find(name => formerAccount && name !== formerAccount) ??
        chance.pick('june', 'june', 'ada')
      const signInTab = tab
      const signIn = tab.run(() =>
        runSignIn(() => {
          // The backend signs the shopper in before the page knows that. The account's cart and the guest's
          // cart become one.
          backend.signedInShopper = account = who
          for (const at of STORES) {
            if (!wishes.wishedBottles(who, at)) {
              backend.storedCart(at).set('cider', CIDERS_BEFORE_SIGN_IN[at]!)
              wishes.change(who, at, 'cider', CIDERS_BEFORE_SIGN_IN[at]!)
            }
            wishes.moveGuestsBottlesTo(who, at)
          }
          return new Promise(resolve => setTimeout(resolve, chance.pick(300, 3_000, 30_000)))
        }),
      )
      while (!account) await clock.advance(50)
      void signIn.then(() => signInTab.isClosed || tellTabs(signInTab))
    },
    // On a merchant's site the cart stays on the screen, and its bottles still belong to the shopper who has
    // signed out.
    'sign-out on a site': async () => {
      if (!account || isSigningIn() || isPhone) return
      backend.isReliable = true
      await clock.advance(SETTLING_MS)
      backend.isReliable = false
      formerAccount = account
      backend.signedInShopper = account = ''
      for (const open of [tab, otherTab]) tabsBeforeSignOut.add(open)
      tellTabs(tab)
    },
    'sign-out in the phone app': async () => {
      if (!account || isSigningIn() || !isPhone) return
      const { cartService } = tab
      const began = clock.now
      await cartService.waitUntilSaved()
      // On a network as slow as this, the sign-out itself probably fails, too.
      if (clock.now >= began + 30_000) return
      await new Promise(resolve => setTimeoutOutsideTabs(resolve, 100))
      backend.signedInShopper = account = ''
      tellTabs(tab)
      cartService.clearAfterSignOut()
    },
    order: async () => {
      const { cartService, ownCartSender } = tab
      const lines = cartService.cart.getProductsList().map(line => ({ ...line }))
      if (!lines.length || !ownCartSender.shopperId || cartService.cart.storedCartSync.isLoading)
        return
      const at = storeId
      const ordering = tab
      await ownCartSender.pause()
      const isTaken = new Promise(resolve =>
        setTimeoutOutsideTabs(resolve, chance.decimalBelow(2_000)),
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
      ownCartSender.resume(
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
      cartService.deviceCarts.remove(at)
      removeOrdered(cartService.cart, lines)
      const { cartService: otherCartService } = otherTab
      void otherTab.run(async () => {
        await otherCartService.pendingLoad
        removeOrdered(otherCartService.cart, lines, false)
      })
      for (const { id, quantity } of lines) wish(id, -quantity)
    },
  }
  for (let step = 0; step < STEP_COUNT; step++) {
    const name = chance.pick(...Object.keys(actions))
    const done = tab.run(actions[name]!)
    if (name === 'order' || name === 'sign-out in the phone app')
      await Promise.all([clock.advance(40_000), done])
    else await done
    await clock.advance(chance.pick(0, 50, 300, 1_500, 10_000, SETTLING_MS))
  }
  backend.isReliable = true
  await clock.advance(SETTLING_MS)
  if (formerAccount && !account) {
    await tab.run(actions['sign-in']!)
    await clock.advance(SETTLING_MS)
  }
  // A tab loads the changes of other devices only before its own next change.
  tab.run(() => changeWine(1))
  await clock.advance(SETTLING_MS)
  const found = new Set<Fault>()
  const checkCart = (end: StoredQuantities, who = account, at = storeId) => {
    for (const fault of wishes.findFaults(end, who, at)) found.add(fault)
  }
  checkCart(tab.bottles)
  tab.close()
  tab = open()
  await clock.advance(SETTLING_MS)
  checkCart(tab.bottles)
  if (account) checkCart(backend.storedCart(storeId))
  for (const who of ACCOUNTS)
    for (const at of STORES)
      if (wishes.wishedBottles(who, at)) checkCart(backend.storedCart(at, who), who, at)
  tab.close()
  otherTab.close()
  return [...found]
}

test('1000 carts have the right bottles in spite of lost and late requests', async ({ task }) => {
  const patterns: Record<string, Fault[]> = {}
  for (let seed = FIRST_SHOPPER; seed < FIRST_SHOPPER + SHOPPER_COUNT; seed++)
    for (const keepsGuestCarts of [true, false]) {
      const found = await simulateShopper(seed, keepsGuestCarts)
      if (found.length)
        patterns[`shopper ${seed}, guests’ carts ${keepsGuestCarts ? 'kept' : 'refused'}`] = found
      for (const fault of found) faultCounts[fault]++
    }
  Object.assign(task.meta, { faultCounts })
  expect(patterns).toEqual({})
})
