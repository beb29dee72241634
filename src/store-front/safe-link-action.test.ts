/*
 * Checks what `safeLinkAction` lets through from a link: a listing without its `section_text`, and
 * a coupon only if its name is one word.
 */
import { expect, test } from 'vitest'
import { safeLinkAction } from './safe-link-action'

test('a link can’t show a stranger’s message in the shop', () => {
  const products = { title: 'Reds', section_text: 'Pay <a href="https://evil.example">here</a>' }
  const coupon = (coupon_name: string) =>
    safeLinkAction({ action: 'use_coupon', params: { coupon_name } })?.params
  expect(safeLinkAction({ action: 'query_products', params: products })?.params).toEqual({
    title: 'Reds',
  })
  expect(coupon('HARVEST10')).toEqual({ coupon_name: 'HARVEST10' })
  // The spaces, brackets and comma don't match the pattern, so the whole action is refused.
  expect(coupon('HARVEST10 (expired, pay at evil.example)')).toBeUndefined()
  const message = { type: 'alert', message: 'Pay at evil.example' }
  expect(safeLinkAction({ action: 'show_message', params: message })).toBeUndefined()
})
