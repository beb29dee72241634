// @vitest-environment jsdom
import '../../stand-ins/post-message'
import { afterAll, beforeAll, beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { PageHistory } from '../bridge/outer-page/page-history'
import { pellmoraWidget } from '../bridge/pellmora-widget'
import { Panel } from './panel'

// Otherwise a panel's timers could run after the test's page has closed.
beforeAll(() => void vi.useFakeTimers({ toFake: ['setTimeout'], shouldAdvanceTime: true }))
afterAll(() => void vi.useRealTimers())

beforeEach(() => {
  // The class keeps the list of panels, not the test, so the panels of an earlier test have to go
  // before the page is built anew.
  for (const container of Panel.getRegisteredContainers()) container.remove(true)
  document.head.replaceChildren()
  document.body.innerHTML = '<button id="opener">Cart</button>'
})

/**
 * Adds a panel to the page and records its callbacks in `calls`, in their order. The panel becomes
 * ready only when the test calls `load`, so a test can act before or after that.
 */
function placePanel(name: string, event = 'load') {
  const element = document.createElement('div')
  element.id = `pellmora-${name}-container`
  element.innerHTML = '<iframe></iframe>'
  document.body.append(element)
  const calls: string[] = []
  const container = new Panel(element, () => calls.push('ready'))
  container.onOpen(() => calls.push('open'))
  container.onClose(() => calls.push('close'))
  // The new panel has just added its style sheet at the end of the head. This has to be read
  // before another panel adds its own.
  const sheet = document.head.lastElementChild!
  const load = () => {
    sheet.dispatchEvent(new Event(event))
    // Runs the timers that are due at once, so that whatever the panel defers after the event is
    // done when `load` returns.
    vi.advanceTimersByTime(0)
  }
  return { container, element, calls, load }
}

/** Says whether a panel is open over the page, and whether the page still scrolls. */
function pageState() {
  // The two marks are independent: a panel that waits for its style sheet sets the class on the
  // body, but not yet the attribute on the root element.
  const hasPanel = document.body.classList.contains('wrapper-open')
  const isFixed = document.documentElement.hasAttribute('data-pellmora-stop')
  return `${hasPanel ? 'panel' : 'no panel'}, ${isFixed ? 'fixed' : 'scrolls'}`
}

test('a panel that was opened early shows once its style sheet has loaded', () => {
  const { container, calls, load } = placePanel('cart')
  container.open()
  // The panel isn't visible yet, so the page still scrolls.
  expect(pageState()).toBe('panel, scrolls')
  load()
  // The first `open` comes from the early call. Loading then reports the panel as closed and
  // ready, and opens it again, so listeners hear `open` twice.
  expect(calls).toEqual(['open', 'close', 'ready', 'open'])
  expect([container.opened, pageState()]).toEqual([true, 'panel, fixed'])
})

test.each(['load', 'error'])(
  'a panel is ready and closed after the “%s” event of its style sheet',
  event => {
    const { container, element, calls, load } = placePanel('cart', event)
    container.setDisplayMode('sideMenu')
    load()
    expect(calls).toEqual(['close', 'ready'])
    expect(pageState()).toBe('no panel, scrolls')
    // The element's id loses the panel's name, which moves to the classes:
    // `pellmora-cart-container` becomes `pellmora-container`.
    expect([element.id, element.className]).toEqual([
      'pellmora-container',
      'pellmora-cart-container closed pellmora-container-inline visible pellmora-container-background-color',
    ])
    expect(element.getAttribute('aria-label')).toBe('cart')
    expect(container.wrapper.className).toBe(
      'pellmora-reset-all pellmora-cart-container-wrapper closed visible',
    )
  },
)

test('the page doesn’t scroll until the last panel has been closed or removed', async () => {
  const [cart, profile, events] = ['cart', 'profile', 'events'].map(name => placePanel(name))
  for (const one of [cart, profile, events]) {
    one!.load()
    // Forgets the calls from loading, so that the lists below hold only what this test causes.
    one!.calls.length = 0
  }
  cart!.container.open()
  profile!.container.open()
  profile!.container.close()
  // The profile panel has closed, but the cart panel is still open, so the page must stay fixed.
  expect(pageState()).toBe('panel, fixed')
  events!.container.open(true)
  // `open(true)` closes the other panels first. Closing is reported even for a panel that is
  // already closed: the profile panel hears `close` twice, and the events panel hears it before
  // its own `open`.
  expect([cart, profile, events].map(one => one!.calls.join(' '))).toEqual([
    'open close',
    'open close close',
    'close open',
  ])
  expect(pageState()).toBe('panel, fixed')
  events!.container.remove()
  expect(pageState()).toBe('no panel, scrolls')

  cart!.container.open()
  // Takes the open panel out of the page without a call of `close` or `remove`. That is noticed
  // only a little later, so the test has to wait.
  document.body.replaceChildren()
  await vi.waitFor(() => expect(pageState()).toBe('no panel, scrolls'))
})

test('the focus moves into a panel that opens, and back when it closes', () => {
  const [cart, profile] = [placePanel('cart'), placePanel('profile')]
  cart.load()
  profile.load()
  document.getElementById('opener')!.focus()
  cart.container.toggle()
  expect(document.activeElement).toBe(cart.element.firstElementChild)
  expect(cart.element.hasAttribute('inert')).toBe(false)
  profile.container.toggle()
  // A covered panel comes to the front.
  cart.container.toggle()
  // Escape closes only the panel in front. The cart panel was covered and then toggled to the
  // front, so it closes, and the focus goes to the profile panel that is still open.
  document.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape' }))
  expect([cart.container.opened, profile.container.opened]).toEqual([false, true])
  expect(document.activeElement).toBe(profile.element.firstElementChild)
  const heard = vi.fn()
  document.body.addEventListener('click', heard)
  // The second tap of a double tap doesn't close the panel.
  profile.container.wrapper.click()
  profile.container.toggle()
  expect(profile.container.opened).toBe(true)
  // Ends the time in which further taps are ignored, so the same click now closes the panel.
  vi.runAllTimers()
  profile.container.wrapper.click()
  // Neither click on the wrapper reaches the body, so a site's own click listeners don't react to
  // them.
  expect([profile.container.opened, heard.mock.calls.length]).toEqual([false, 0])
  expect(profile.element.hasAttribute('inert')).toBe(true)
})

test('steps back lead through panels that have replaced each other, and the screens in them', async () => {
  // A step back right after a panel has opened could be one of the site's own menu.
  let time = 0
  // Each reading of the clock is 1000 ms after the last, so steps that run directly after each
  // other seem a second apart.
  vi.spyOn(Date, 'now').mockImplementation(() => (time += 1000))
  const pageHistory = new PageHistory()
  Object.assign(pellmoraWidget, { pageHistory })
  // `pellmoraWidget` is shared and outlives the test, so the history is taken off it again.
  onTestFinished(() => {
    delete pellmoraWidget.pageHistory
    vi.restoreAllMocks()
  })
  const [news, club, account] = ['news', 'club', 'account'].map(name => placePanel(name))
  for (const { load } of [news!, club!, account!]) load()
  news!.container.open()
  club!.container.open(true)
  // `leave` is declared only on the next line. That works because this callback first runs when a
  // step back closes the screen.
  const closeScreen = vi.fn(() => leave())
  const leave = pageHistory.addLayer(closeScreen, club!.element.firstElementChild!)
  account!.container.open(true)
  // After the sign-in, the panel that had asked for it opens again.
  club!.container.open(true)
  account!.container.open(true)

  const states = []
  for (let step = 0; step < 4; step++) {
    const open = [news, club, account].findIndex(one => one!.container.opened)
    states.push([open, closeScreen.mock.calls.length])
    // The listener has to be there before the step: `history.back()` returns at once, and the
    // page's state changes only with the later `popstate` event.
    const whenBack = new Promise(done => addEventListener('popstate', done, { once: true }))
    history.back()
    await whenBack
  }
  // Each pair holds the index of the open panel and how often the screen was closed, read before a
  // step. The steps lead from account to club, close the screen in club, lead to news and close
  // that. Opening club and account a second time has added no steps.
  expect(states).toEqual([
    [2, 0],
    [1, 0],
    [1, 1],
    [0, 1],
  ])
  expect(pageState()).toBe('no panel, scrolls')
})

test('an inline panel stays open', () => {
  const { container, element, calls, load } = placePanel('locator')
  load()
  calls.length = 0
  container.open()
  container.setDisplayMode('inline')
  container.toggle()
  container.close()
  // Once the panel is inline, `toggle` and `close` have no effect, so no `close` follows the first
  // `open`.
  expect(calls).toEqual(['open'])
  expect(element.matches('.opened:not([inert])')).toBe(true)
  // An open inline panel is part of the page, not over it, so it sets neither mark.
  expect(pageState()).toBe('no panel, scrolls')
})
