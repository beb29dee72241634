// @vitest-environment jsdom
import { Component } from 'preact'
import { afterEach, expect, test, vi } from 'vitest'
import { Outlet } from './outlet'
import { mount } from './redraw'
import { createHashHistory, createMemoryHistory, type RouteHistory } from './route-history'
import { Router, type RouterOptions } from './router'
import type { StateTable } from './state-params'

/** Shows a name and a number, like "cart #5". A screen that was built again has a higher number. */
class NumberedView extends Component<{ name: string }> {
  /**
   * Set once for each built component. Drawing the same component again keeps its number, so an
   * equal number proves that the view stayed.
   */
  number = ++builtCount
  /**
   * Hiding a screen doesn't unmount it, so only views that have really left the page are listed.
   */
  override componentWillUnmount() {
    removedNumbers.push(this.number)
  }
  override render({ name }: { name: string }) {
    return <i>{`${name} #${this.number}`}</i>
  }
}

/** How many views have been built since the last `createTestPage`. */
let builtCount = 0
const removedNumbers: number[] = []
/**
 * `createTestPage` replaces this, so that `afterEach` can unmount the page of the test that has
 * just run.
 */
let unmount = () => {}

afterEach(() => {
  unmount()
  vi.restoreAllMocks()
})

interface ShopScreens {
  store: { id: string; style?: string }
  'store.wine': { wine?: { name: string }; onBuy?: () => void }
  'store.tasting': { day?: string }
  'store.club': { plan?: string }
  cart: object
}

const shop: StateTable<ShopScreens> = {
  store: {
    url: '/store/:id?style',
    view: ({ id }) => (
      <section>
        <NumberedView name={`store ${id}`} />
        <Outlet />
      </section>
    ),
  },
  'store.wine': {
    url: '/wine',
    params: { wine: { name: 'Rioja' }, onBuy: undefined },
    view: ({ wine }) => <NumberedView name={wine!.name} />,
  },
  'store.tasting': {
    url: '/tasting?day',
    keepWhenLeft: false,
    view: () => <NumberedView name="tasting" />,
  },
  'store.club': { url: '/club?plan', view: ({ plan }) => <NumberedView name={`club ${plan}`} /> },
  cart: { url: '/cart', view: () => <NumberedView name="cart" /> },
}

function createTestPage(options: RouterOptions, history: RouteHistory = createMemoryHistory()) {
  // Numbers start at 1 again in each test. Setting `length` to 0 also empties the list of removed
  // views.
  builtCount = removedNumbers.length = 0
  const page = document.createElement('main')
  const router = new Router(shop, options)
  unmount = mount(() => <Outlet router={router} />, page)
  // Drawing happens later than `go`, so this waits for an animation frame first. Views inside a
  // `hidden` element are on the page but don't count as shown.
  const shownViews = async () => {
    await new Promise(requestAnimationFrame)
    return [...page.querySelectorAll('i')]
      .filter(view => !view.closest('[hidden]'))
      .map(view => view.textContent)
      .join(', ')
  }
  return { router, shownViews, start: () => router.start(history) }
}

test('the view of an outer state stays, with its parameters, while its inner states change', async () => {
  const { router, shownViews, start } = createTestPage({ fallback: '/store/7?style=list' })
  expect(await shownViews()).toBe('')
  await start()
  expect(await shownViews()).toBe('store 7 #1')
  await router.go('store.wine', { wine: { name: 'Cava' } })
  expect(await shownViews()).toBe('store 7 #1, Cava #2')
  // The wine isn't taken over from the screen before: without one, the default "Rioja" applies.
  // The store's id does stay.
  await router.go('store.wine')
  expect(await shownViews()).toBe('store 7 #1, Rioja #3')
  expect(router.current).toMatchObject({
    params: { style: 'list' },
    route: '/store/7/wine?style=list',
  })
  // A new id for the outer state builds the store again, and also the wine inside it, although the
  // wine is the same.
  await router.go('store.wine', { id: '8' })
  expect(await shownViews()).toBe('store 8 #4, Rioja #5')
  // 2 was the Cava. 1 and 3 were store 7 and the Rioja inside it.
  expect(removedNumbers).toEqual([2, 1, 3])

  const routes: string[] = []
  router.onRouteChange(() => routes.push(router.current!.route))
  router.updateParams({ style: 'tile' })
  expect(await shownViews()).toBe('store 8 #4, Rioja #5')
  // The listener is called once, and the views above kept their numbers, because `updateParams`
  // only passes new parameters to the screens.
  expect(routes).toEqual(['/store/8/wine?style=tile'])

  // @ts-expect-error: a club has no wine
  await router.go('store.club', { wine: { name: 'Cava' } })
  expect(await shownViews()).toBe('store 8 #4, club undefined #6')
  // Null counts like a parameter that was left out, so the club isn't built again.
  await router.go('store.club', { plan: null })
  expect(await shownViews()).toBe('store 8 #4, club undefined #6')
})

test('a page follows its hash, and remembers the parameters that aren’t in the hash', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  // No state has this route and there is no fallback. The first state without inner states shows,
  // which is the wine, with the id 9 read from the part that still fits.
  history.replaceState(null, '', '#/store/9/nowhere/else')
  const { router, shownViews, start } = createTestPage({}, createHashHistory())
  const entries = history.length
  await start()
  expect(await shownViews()).toBe('store 9 #1, Rioja #2')
  expect(location.hash).toBe('#/store/9/wine')

  // This gives the browser's current entry another hash without adding one, as the unchanged
  // `history.length` shows.
  location.replace('#/store/7')
  await vi.waitFor(async () => expect(await shownViews()).toBe('store 7 #3'))
  expect(history.length).toBe(entries)

  const onBuy = () => {}
  await router.go('store.wine', { wine: { name: 'Cava' }, onBuy })
  expect(await shownViews()).toBe('store 7 #3, Cava #4')
  await router.go('store.wine', { wine: { name: 'Port' } })
  await router.go('store.wine', { wine: { name: 'Port' } })
  // @ts-expect-error: no state has this name
  await router.go('lost.and.found')
  expect(await shownViews()).toBe('store 7 #3, Port #5')
  // Only the Cava and the first Port added entries. The second Port is the state already shown,
  // and an unknown name opens nothing.
  expect(history.length).toBe(entries + 2)

  history.back()
  await vi.waitFor(async () => expect(await shownViews()).toBe('store 7 #3, Cava #6'))
  // Cava and Port have the same hash, "#/store/7/wine". Only the id in `history.state` tells them
  // apart, and it leads to the remembered entry with its wine and its function.
  expect(router.current?.params.onBuy).toBe(onBuy)
  history.forward()
  await vi.waitFor(async () => expect(await shownViews()).toBe('store 7 #3, Port #7'))

  await router.go('cart', {}, { replace: true })
  expect(await shownViews()).toBe('cart #8')
  expect(location.hash).toBe('#/cart')
  expect(history.length).toBe(entries + 2)

  history.back()
  await vi.waitFor(async () => expect(await shownViews()).toBe('store 7 #9, Cava #10'))
  // A link on the page changes the hash in the same way.
  location.hash = '#/store/7/club'
  await vi.waitFor(async () => expect(await shownViews()).toBe('store 7 #9, club undefined #11'))
  // The link's entry came without an id, so the router put the club after the Cava in its list
  // instead of replacing it. That is why the Cava is still found here.
  history.back()
  await vi.waitFor(async () => expect(await shownViews()).toBe('store 7 #9, Cava #12'))
  expect(router.current?.params.onBuy).toBe(onBuy)
})

test('guards can refuse, redirect and answer late', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const { router, shownViews, start } = createTestPage({ fallback: '/cart' })
  let signIn = (_: boolean) => {}
  const changes: string[] = []
  router.addGuard((to, from) => {
    // `from` is missing only before the first screen, so the fallback "/cart" leads to store 7.
    // The redirected entry passes through the guards again.
    if (!from && to.name !== 'store') return { name: 'store', params: { id: '7' } }
    if (to.params.plan === 'none') return false
    // This redirects to the same state each time, until the router reaches its limit of redirects
    // and gives up.
    if (to.params.plan === 'circle') return { name: 'store.club', params: { plan: 'circle' } }
    if (to.params.plan === 'broken') throw new Error('No connection')
  })
  router.addGuard(async to => {
    if (to.params.plan !== 'gold') return
    const isSignedIn = await new Promise<boolean>(resolve => {
      signIn = resolve
    })
    if (!isSignedIn) return false
  })
  router.onStateChange((to, from) => changes.push(`${from?.name} → ${to.name}`))

  await start()
  expect(await shownViews()).toBe('store 7 #1')
  for (const plan of ['none', 'circle', 'broken'])
    expect(await router.go('store.club', { plan })).toBe(false)
  // One error is for the endless redirect and one for the guard that threw. A plain refusal, as
  // for "none", logs nothing.
  expect(console.error).toHaveBeenCalledTimes(2)

  // Without `await`, the cart is requested while the club still waits for the guards. The latest
  // request wins, so this one answers false.
  const toClub = router.go('store.club', { plan: 'gold' })
  await router.go('cart')
  signIn(true)
  expect(await toClub).toBe(false)
  expect(await shownViews()).toBe('cart #2')
  // Refused, redirected and overtaken requests don't reach the listeners.
  expect(changes).toEqual(['undefined → store', 'store → cart'])

  // The back button changes the URL before this guard refuses and opens the club instead. The URL
  // then has to show the club.
  router.addGuard(to => {
    if (to.name !== 'store') return
    router.go('store.club', { plan: 'silver' })
    return false
  })
  router.back()
  // The club is opened from the cart, which has no store id to pass on, so the store's id is
  // undefined.
  expect(await shownViews()).toBe('store undefined #3, club silver #4')
  router.back()
  expect(await shownViews()).toBe('cart #5')
  // Going back had moved to the store's entry. Before the club is added, `restoreRoute` replaces
  // that entry with a copy of the cart, and the club then replaces everything after it.
  expect(router.historyEntries.map(({ name }) => name)).toEqual(['cart', 'store.club'])
})

test('when the shopper leaves screens, a limited number of them stays on the page, hidden', async () => {
  const { router, shownViews, start } = createTestPage({
    fallback: '/store/7',
    maxHiddenScreens: 3,
  })
  await start()
  const go = async (...to: Parameters<Router['go']>) => {
    await (router as Router).go(...to)
    return await shownViews()
  }
  expect(await go('store.wine')).toBe('store 7 #1, Rioja #2')
  expect(await go('store.tasting')).toBe('store 7 #1, tasting #3')
  expect(await go('store.club', { plan: 'gold' })).toBe('store 7 #1, club gold #4')
  // The tasting is gone because of `keepWhenLeft: false`, while the wine, 2, is only hidden.
  expect(removedNumbers).toEqual([3])

  // The club is hidden together with the store around it, and later shows again with the store.
  expect(await go('cart')).toBe('cart #5')
  router.back()
  expect(await shownViews()).toBe('store 7 #1, club gold #4')
  expect(await go('store.wine')).toBe('store 7 #1, Rioja #2')
  expect(removedNumbers).toEqual([3])

  // Four screens would now be hidden: the cart, the wine and two clubs. Only three may stay, so the cart is
  // removed, which the shopper left first.
  await go('store.club', { plan: 'silver' })
  expect(await go('store.club', { plan: 'bronze' })).toBe('store 7 #1, club bronze #7')
  expect(removedNumbers).toEqual([3, 5])

  // The tasting (`keepWhenLeft: false`) is removed when the shopper leaves it. The store around it is kept.
  await go('store.tasting')
  expect(await go('cart')).toBe('cart #9')
  // 4 is the gold club and 2 the wine, which had to make room for screens hidden later. 8 is the
  // tasting.
  expect(removedNumbers).toEqual([3, 5, 4, 2, 8])

  // Without `await`, the cart replaces the store before the store is drawn. A screen that was never drawn
  // doesn't stay on the page.
  // @ts-expect-error: the store's id, which isn't needed here, is missing
  router.go('store')
  expect(await go('cart')).toBe('cart #9')
  const entryCount = router.historyEntries.length
  // `reload` builds the cart again although it is already shown. Because the state is the same,
  // its history entry is replaced and the count stays equal.
  expect(await go('cart', {}, { reload: true })).toBe('cart #10')
  expect(router.historyEntries).toHaveLength(entryCount)
})

test('after `restartAt` no earlier screen shows again', async () => {
  const { router, shownViews, start } = createTestPage({
    fallback: '/store/7',
    maxHiddenScreens: 3,
  })
  await start()
  await router.go('cart')
  // The cart is number 1 because it replaced the fallback store before that was drawn.
  expect(await shownViews()).toBe('cart #1')
  await router.go('store', { id: '7' })
  expect(await shownViews()).toBe('store 7 #2')
  // The store is the third entry, so this first goes back two steps and then writes the cart over
  // the first entry.
  await router.restartAt('cart')
  // The cart with number 1 was still hidden on the page, but `restartAt` builds a new one.
  expect(await shownViews()).toBe('cart #3')
  expect(router.historyEntries).toEqual([router.current])
  await router.go('store', { id: '7' })
  // Store 7 had number 2 before. It gets a new number because the hidden screens were removed.
  expect(await shownViews()).toBe('store 7 #4')
  router.back()
  // Screens left after the restart are kept as usual, so the same cart shows again.
  await vi.waitFor(async () => expect(await shownViews()).toBe('cart #3'))
})
