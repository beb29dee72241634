// @vitest-environment jsdom
import { expect, onTestFinished, test, vi } from 'vitest'
import { orvix } from '../client/orvix'
import { announceChange } from '../tools/changes'
import { mount } from '../view/redraw'
import { createLinkOnlyScreens } from './link-only-screens'

test('the terms are those of the cart’s store, also after the store has changed', async () => {
  vi.spyOn(orvix(), 'getTermsAndConditions').mockImplementation(async id => `Terms of ${id}`)
  const content = { merchant_id: 'providence' }
  // The terms screen reads nothing but the cart's `merchant_id`, so this partial object is enough,
  // and `as never` gets it past the type check.
  const flow = () => ({ cartService: { content } }) as never
  const { termsAndConditions } = createLinkOnlyScreens(flow, vi.fn(), vi.fn())
  onTestFinished(mount(() => termsAndConditions.view?.({}), document.body))
  // jsdom loads no style sheets, and the screen waits for its own.
  await vi.waitFor(() => document.head.querySelector('link')!.dispatchEvent(new Event('load')))
  await expect.poll(() => document.body.textContent).toContain('Terms of providence')
  content.merchant_id = 'newport'
  // On the redraw, the view reads the id again. As the document's `key` it goes from `providence`
  // to `newport`, which mounts a new document that loads its own text.
  announceChange()
  await expect.poll(() => document.body.textContent).toContain('Terms of newport')
})
