// @vitest-environment jsdom
import '../../stand-ins/post-message'
import { expect, test } from 'vitest'
import { call } from '../bridge/remote-function'
import { GiftCards } from './gift-cards'

// Adding to `innerHTML` parses the whole body again, so the element given to `GiftCards` is no
// longer in the document. The height has to reach the copy that took its place.
test('gift cards get their height even after a plug-in has replaced the page’s elements by copies', async () => {
  document.body.innerHTML = '<main></main>'
  const config = { merchantId: 'providence', enableDynamicHeight: true }
  new GiftCards(document.querySelector('main')!, config)._deploy()
  document.body.innerHTML += 'Free glasses'
  await call('GiftCards_innerHeightChanged', 1349, true)
  expect(document.querySelector('main')!.style.height).toBe('1349px')
})
