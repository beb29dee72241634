// @vitest-environment jsdom
import '../../../stand-ins/post-message'
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { channel } from '../channel'
import { FrameHistory } from '../page/frame-history'
import { addUrl } from '../page/kept-routes'
import { setLocationHash } from '../page/page-address'
import { PageHistory } from './page-history'

const pageHistory = new PageHistory()
/** The layers that are open, in the order in which they have opened. */
const open = new Map<string, () => void>()

function openLayer(name: string) {
  const close = () => {
    open.delete(name)
    leave()
  }
  const leave = pageHistory.addLayer(close)
  open.set(name, close)
}

async function back() {
  history.back()
  // `PageHistory` may go back once more by itself, which takes another task.
  for (let task = 0; task < 6; task++) await new Promise(done => setTimeout(done, 10))
}

const state = () => `${location.pathname} ${[...open.keys()]}`.trim()

beforeEach(() => {
  history.pushState(null, '', '/list')
  history.pushState(null, '', '/bottle')
  // Time runs fast here: a step back that comes soon after a panel has opened could be one of the site's own
  // menu.
  vi.spyOn(Date, 'now').mockImplementation(() => performance.timeOrigin + performance.now() * 1000)
})
afterEach(() => {
  for (const close of [...open.values()]) close()
})

test('each step back closes the layer that has opened last, and then leads to the screen before', async () => {
  for (const name of ['cart', 'payment', 'card']) openLayer(name)
  const states = []
  for (let step = 0; step < 4; step++) {
    await back()
    states.push(state())
  }
  expect(states).toEqual(['/bottle cart,payment', '/bottle cart', '/bottle', '/list'])
})

test('layers that were closed by their own buttons cost no step back', async () => {
  for (const name of ['cart', 'payment', 'card']) openLayer(name)
  for (const name of ['card', 'payment']) open.get(name)!()
  await back()
  expect(state()).toBe('/bottle')
  openLayer('filter')
  open.get('filter')!()
  await back()
  expect(state()).toBe('/list')
  history.forward()
  await back()
  expect(state()).toBe('/list')
})

test('a filter stays open while steps back undo what was chosen there, and later layers have steps of their own', async () => {
  openLayer('filter')
  openLayer('country')
  for (const url of ['/italy', '/france']) {
    pageHistory.saveScrollPosition(document.body)
    history.pushState(null, '', url)
    await Promise.resolve()
  }
  await back()
  expect(state()).toBe('/italy filter,country')
  for (const name of ['country', 'filter']) open.get(name)!()
  openLayer('cart')
  await back()
  expect(state()).toBe('/italy')
  await back()
  expect(state()).toBe('/bottle')
})

test('two quick steps back close two layers, though views and frames close them later', async () => {
  const closed: string[] = []
  const frameHistory = new FrameHistory()
  for (const history of [pageHistory, frameHistory])
    for (const name of ['payment', 'card', 'code'])
      onTestFinished(history.addLayer(() => closed.push(name)))
  await back()
  await back()
  expect(closed).toEqual(['code', 'card'])
  channel().post('closeLayers', 2)
  channel().post('closeLayers', 1)
  await vi.waitFor(() => expect(closed).toEqual(['code', 'card', 'code', 'card']))
})

test('a layer keeps its step back when its page changes the URL', async () => {
  openLayer('map')
  setLocationHash('open', true)
  openLayer('filter')
  await back()
  expect(state()).toBe('/bottle map')
  await back()
  expect(state()).toBe('/bottle')
})

test('the state of a site’s router stays, and a menu that closes with a step back leaves the panel open', async () => {
  history.replaceState({ page: 7 }, '')
  history.pushState({ menu: 'open' }, '')
  openLayer('cart')
  await back()
  expect([state(), history.state.page]).toEqual(['/bottle cart', 7])
  await back()
  expect([state(), history.state.page]).toEqual(['/bottle', 7])
  // Sites with a router copy its fields into the menu's entry, and with them ours.
  addUrl(null, location.href)
  history.pushState({ ...history.state, menu: 'open' }, '')
  openLayer('cart')
  await back()
  expect(state()).toBe('/bottle cart')
  open.get('cart')!()
  // If a history entry's state is a list, it can't get our field. The panel then opens without an entry.
  history.pushState(['router'], '')
  openLayer('cart')
  expect(history.state).toEqual(['router'])
})

test('a panel stays open when the site goes back just after it has opened, also if an earlier step led nowhere', async () => {
  openLayer('filter')
  open.get('filter')!()
  // The tab has no page before this one.
  const goBack = vi.spyOn(history, 'back').mockReturnValue()
  history.go(-1)
  await vi.waitFor(() => expect(goBack).toHaveBeenCalled())
  goBack.mockRestore()
  await new Promise(done => setTimeout(done, 600))
  vi.mocked(Date.now).mockReturnValue(0)
  openLayer('cart')
  await back()
  expect(state()).toBe('/bottle cart')
})

test('a page that hides itself before it loads again keeps the shop’s place in its history entry', () => {
  const shop = document.body.appendChild(document.createElement('div'))
  const place = vi.spyOn(shop, 'getBoundingClientRect').mockReturnValue({ top: 300 } as DOMRect)
  pageHistory.saveScrollPosition(shop)
  // A hidden element has no boxes, and its place is 0.
  place.mockReturnValue({ top: 0 } as DOMRect)
  dispatchEvent(new Event('pagehide'))
  expect(history.state.pm_top).toBe(300)
})
