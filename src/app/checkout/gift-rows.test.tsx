// @vitest-environment jsdom
import { beforeEach, expect, test, vi } from 'vitest'
import { tracker } from '../../bridge/analytics/analytics-dispatcher'
import { Cart } from '../../models/cart'
import { mount } from '../../view/redraw'
import { GiftRows } from './gift-rows'

const trackView = vi.spyOn(tracker(), 'trackView').mockReturnValue()
/**
 * Searches the document again at each call, so it can be polled, and gives null once the form is
 * gone.
 */
const form = () => document.querySelector('.gift-popup')
let cart: Cart
let unmount: () => void
// Each test starts with the gift form already open. All tests share one document, so each ends
// with `unmount`, or its form would still be there for the next one.
beforeEach(async () => {
  cart = new Cart('delivery')
  const screen = document.body.appendChild(document.createElement('div'))
  unmount = mount(() => <GiftRows cart={cart} />, screen)
  screen.querySelector('input')!.click()
  await expect.poll(form).not.toBeNull()
})

test('the gift form closes with its screen, so that the next shopper reads no names in it', async () => {
  expect(trackView).toHaveBeenCalledWith('Payment_Gift_Details', 'Payment_Gift_Details')
  unmount()
  await expect.poll(form).toBeNull()
  // Unmounting closes the form with `NO_GIFT`, the same result as the cross, and that makes the
  // order an ordinary one.
  expect(cart.is_a_gift).toBe(false)
})

// Escape and the outside tap resolve the form to undefined, so `turnOnGift` returns early and the
// order stays a gift. The cross passes `NO_GIFT`, which sets `is_a_gift` to false.
test.each([
  ['Escape', () => document.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape' })), true],
  ['a tap beside it', () => tapOn('.gift-popup'), true],
  ['its cross', () => tapOn('[aria-label="close-gift-details"]'), false],
])('when the form is closed by %s, is the order still a gift?', async (_, close, isGift) => {
  close()
  await expect.poll(form).toBeNull()
  expect(cart.is_a_gift).toBe(isGift)
  unmount()
})

test('after a step back from the gift form, what was typed there is not lost', async () => {
  const getName = () => form()!.querySelector<HTMLInputElement>('[name=name]')!
  getName().value = 'Mara'
  // Setting `value` from a script fires no event, so the field learns of the name only through
  // this one.
  getName().dispatchEvent(new InputEvent('input', { bubbles: true }))
  document.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape' }))
  await expect.poll(form).toBeNull()
  // The order is still a gift. So the first tap makes it an ordinary order, and the second one opens the form.
  for (const isGift of [false, true]) {
    document.querySelector('input')!.click()
    await expect.poll(() => cart.is_a_gift).toBe(isGift)
  }
  await expect.poll(form).not.toBeNull()
  // The tap that ended the gift also emptied `gift_name` in the cart, so this name can only come
  // from the draft.
  expect(getName().value).toBe('Mara')
  unmount()
})

test('Enter in the gift’s note ends the typing, and begins a new line only with Shift', () => {
  const note = form()!.querySelector('textarea')!
  // `dispatchEvent` returns false if a handler prevented the default, which works only for a
  // cancelable event. So true means that the browser may add the new line.
  const pressEnter = (shiftKey: boolean) =>
    note.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', shiftKey, cancelable: true }))
  note.focus()
  expect([pressEnter(true), document.activeElement === note]).toEqual([true, true])
  expect([pressEnter(false), document.activeElement === note]).toEqual([false, false])
  unmount()
})

function tapOn(selector: string) {
  const element = document.querySelector<HTMLElement>(selector)!
  // `click()` fires no `pointerdown`, so the first half of the tap is sent by hand.
  element.dispatchEvent(new Event('pointerdown'))
  element.click()
}
