// @vitest-environment jsdom
import '../../stand-ins/own-messages'
import { expect, test, vi } from 'vitest'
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
