// @vitest-environment jsdom
import '../../stand-ins/post-message'
import { expect, test, vi } from 'vitest'
import { pellmoraWidget } from '../bridge/pellmora-widget'
import { delay } from '../tools/delay'
import { sidePanels } from './panels/side-panels'
import { Storefront } from './storefront'

// Each row gives the end of the title, `isLinked` and the expected store. The site has no list of
// stores, so with `isLinked` false `showEvent` passes on `['another']` as the allowed stores. With
// true it passes the empty list, and the event falls back to the page's own store, "own".
test.each([
  ['any store if the shopper opens the event on the page', false, 'another'],
  // Anybody can write a link: the page must not sell for the store that a link names.
  ['only its own store if a link opens the event', true, 'own'],
])('without a list of the site’s stores, a page sells tickets of %s', (_, isLinked, merchantId) => {
  const showEvent = vi.spyOn(sidePanels(), 'showEvent').mockResolvedValue()
  const params = { event_id: 'tasting', merchant_id: 'another' }
  const page = new Storefront(document.body, { merchantId: 'own' })
  // `deploy` isn't called here, so the test sets the store's id itself.
  page.merchantId = 'own'
  page.performAction({ action: 'openEvent', params, isLinked })
  expect(showEvent).toHaveBeenLastCalledWith({ id: 'tasting', merchantId, isStoreGuessed: false })
})

test('a page has its own colours until the site’s configuration has loaded', () => {
  const colorScheme = { pm_yellow: '#7a1f3d' }
  new Storefront(document.body, { webId: 'tarrow-finch', colorScheme })
  expect(pellmoraWidget.pageColors).toMatchObject(colorScheme)
})

test('an event from a link opens only after the visitor has confirmed the age', async () => {
  history.replaceState(null, '', '/?event-id=tasting')
  const showEvent = vi.spyOn(sidePanels(), 'showEvent').mockReset().mockResolvedValue()
  // The panel's widget never arrives, which doesn't matter: `showLinkedEvent` starts loading it
  // without waiting for it.
  vi.spyOn(sidePanels(), 'ensureWidget').mockReturnValue(new Promise(() => {}))
  const page = new Storefront(document.body, { merchantId: 'own' })
  page.merchantId = 'own'
  page.config.ageVerification = { enable: true }
  page._deployAgeVerification()
  page._deployStore()
  // Lets waiting promise callbacks run, so that an event that opens too early is noticed.
  await delay(0)
  expect(showEvent).not.toHaveBeenCalled()
  const { ageVerification } = pellmoraWidget
  // Plays the visitor's confirmation. The event then opens in a promise callback, so the next line
  // has to wait for it.
  Object(ageVerification).onLegalAgeCallback()
  await vi.waitFor(() => expect(showEvent).toHaveBeenCalledOnce())
})
