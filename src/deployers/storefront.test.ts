// @vitest-environment jsdom
import '../../stand-ins/post-message'
import { expect, test, vi } from 'vitest'
import { pellmoraWidget } from '../bridge/pellmora-widget'
import { sidePanels } from './panels/side-panels'
import { Storefront } from './storefront'

test.each([
  ['any store if the shopper opens the event on the page', false, 'another'],
  // Anybody can write a link: the page must not sell for the store that a link names.
  ['only its own store if a link opens the event', true, 'own'],
])('without a list of the site’s stores, a page sells tickets of %s', (_, isLinked, merchantId) => {
  const showEvent = vi.spyOn(sidePanels(), 'showEvent').mockResolvedValue()
  const params = { event_id: 'tasting', merchant_id: 'another' }
  const page = new Storefront(document.body, { merchantId: 'own' })
  page.merchantId = 'own'
  page.performAction({ action: 'openEvent', params, isLinked })
  expect(showEvent).toHaveBeenLastCalledWith({ id: 'tasting', merchantId, isStoreGuessed: false })
})

test('a page has its own colours until the site’s configuration has loaded', () => {
  const colorScheme = { pm_yellow: '#7a1f3d' }
  new Storefront(document.body, { webId: 'tarrow-finch', colorScheme })
  expect(pellmoraWidget.pageColors).toMatchObject(colorScheme)
})
