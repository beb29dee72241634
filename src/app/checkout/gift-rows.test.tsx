// @vitest-environment jsdom
import { expect, test, vi } from 'vitest'
import { tracker } from '../../bridge/analytics/analytics-dispatcher'
import { Cart } from '../../models/cart'
import { mount } from '../../view/refresh'
import { GiftRows } from './gift-rows'

test('a form for a gift goes with the screen: whoever comes next reads no names in it', async () => {
  const told = vi.spyOn(tracker(), 'trackView').mockReturnValue()
  const cart = new Cart('delivery')
  const unmount = mount(
    () => <GiftRows cart={cart} />,
    document.body.appendChild(document.createElement('div')),
  )
  document.querySelector('input')!.click()
  const form = () => document.querySelector('.gift-popup')
  await expect.poll(form).not.toBeNull()
  expect(told).toHaveBeenCalledWith('Payment_Gift_Details', 'Payment_Gift_Details')
  unmount()
  await expect.poll(form).toBeNull()
  expect(cart.is_a_gift).toBe(false)
})
