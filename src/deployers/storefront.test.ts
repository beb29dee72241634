// @vitest-environment jsdom
import '../../stand-ins/own-messages'
import { expect, test, vi } from 'vitest'
import { pellmoraWidget } from '../bridge/pellmora-widget'
import { sidePanels } from './panels/side-panels'
import { Storefront } from './storefront'

test.each([
  ['the shop', false, 'another'],
  // Somebody’s link must not have the page sell for others.
  ['a link', true, 'own'],
])('a page without a list of stores sells the tickets that %s names', (_, isLinked, merchantId) => {
  const showEvent = vi.spyOn(sidePanels(), 'showEvent').mockResolvedValue()
  const params = { event_id: 'tasting', merchant_id: 'another' }
  const page = new Storefront(document.body, { merchantId: 'own' })
  page.merchantId = 'own'
  page.performAction({ action: 'openEvent', params, isLinked })
  expect(showEvent).toHaveBeenLastCalledWith({ id: 'tasting', merchantId, findsStore: false })
})

test('a page is in its own colours until those of its site have come', () => {
  const colorScheme = { pm_yellow: '#7a1f3d' }
  new Storefront(document.body, { webId: 'tarrow-finch', colorScheme })
  expect(pellmoraWidget.pageColors).toMatchObject(colorScheme)
})
