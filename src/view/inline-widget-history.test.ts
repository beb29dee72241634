// @vitest-environment jsdom
import { expect, onTestFinished, test, vi } from 'vitest'
import { routesIn } from '../bridge/page/kept-routes'
import { pellmoraWidget } from '../bridge/pellmora-widget'
import { createInlineWidgetHistory } from './inline-widget-history'
import { writeHash } from './route-history'
import { Router } from './router'

test('a widget leaves what others have written into the hash', async () => {
  history.replaceState(null, '', '#opening-hours&EventsLocationHash=5')
  const router = new Router<{ shelf: { style?: string }; wine: { id: string } }>({
    shelf: { url: '/shelf?style' },
    wine: { url: '/wine/:id' },
  })
  // "opening-hours" doesn't begin with "/", so the route is empty at first. In `replace` mode
  // `write` keeps such a path.
  await router.start(createInlineWidgetHistory(document.body, router.queryParamNames))
  expect(router.current?.name).toBe('shelf')
  expect(location.hash).toBe('#opening-hours&EventsLocationHash=5')

  // An `add` does take the place of the merchant's link. The next one drops `style=list`, because
  // `style` is among the `ownParams`, and keeps the other widget's parameter.
  await router.go('shelf', { style: 'list' })
  expect(location.hash).toBe('#/shelf?style=list&EventsLocationHash=5')
  await router.go('wine', { id: '7' })
  expect(location.hash).toBe('#/wine/7&EventsLocationHash=5')

  const changed = () =>
    new Promise(resolve => addEventListener('popstate', resolve, { once: true }))
  // "#contact" has neither a route nor a `stateId`, so `watch` ignores it and the wine stays.
  for (const hash of ['#/wine/7&EventsLocationHash=6', '#contact']) {
    location.hash = hash
    await changed()
    expect(router.current?.route).toBe('/wine/7')
    expect(location.hash).toBe(hash)
  }
  // `go` and the loop have added two entries each, so three steps back lead to the list. The entry
  // before it has no route in its hash: its `stateId` gets it past the check in `watch`.
  history.go(-3)
  await vi.waitFor(() => expect(router.current?.route).toBe('/shelf?style=list'))
  history.back()
  await vi.waitFor(() => expect(router.current?.route).toBe('/shelf'))
  expect(location.hash).toBe('#opening-hours&EventsLocationHash=5')
})

test('a step back restores the scroll position of another screen, but not when it only closes a panel', async () => {
  const restoreScrollPosition = vi.fn()
  pellmoraWidget.pageHistory = { addLayer: () => () => {}, restoreScrollPosition }
  onTestFinished(() => {
    pellmoraWidget.pageHistory = undefined
  })
  history.replaceState(null, '', '#/shelf')
  const changed = vi.fn()
  const routeHistory = createInlineWidgetHistory(document.body, [])
  routeHistory.watch(changed)
  routeHistory.write({ route: '/wine/7', id: 2 }, 'add')
  history.pushState({ ...history.state, pm_layers: { count: 1 } }, '')
  // Creating the history has already restored the position once.
  restoreScrollPosition.mockClear()
  // The first step leaves the route at "/wine/7", the second changes it to "/shelf". The calls add
  // up, as this mock isn't cleared in the loop.
  for (const restoredCount of [0, 1]) {
    changed.mockClear()
    history.back()
    await vi.waitFor(() => expect(changed).toHaveBeenCalled())
    expect(restoreScrollPosition).toHaveBeenCalledTimes(restoredCount)
  }
})

test('when a widget writes its route to the hash, the routes of other widgets aren’t lost', () => {
  // The state is a string here, which can't hold a `stateId`, so `writeHash` must carry the routes
  // over into another state.
  history.pushState('#/widget/1/search?nav_path=wine', '')
  const kept = routesIn(history.state)
  for (const mode of ['replace', 'add'] as const) {
    writeHash('/shelf', 7, mode)
    expect(history.state.stateId).toBe(7)
    expect(routesIn(history.state)).toBe(kept)
  }
})
