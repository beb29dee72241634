// @vitest-environment jsdom
import '../../../stand-ins/post-message'
import { expect, test, vi } from 'vitest'
import { CustomerWidgetService } from '../../shopper/customer-widget-service'
import { mount } from '../../view/redraw'
import type { ConfirmedOrder } from './checkout-flow'
import { ConfirmationScreen } from './confirmation-screen'

/**
 * Holds just what the screen reads. As `page` has no `recommendShop`, the share button isn't
 * drawn.
 */
const flow = {
  customerService: new CustomerWidgetService(),
  // With this mode on, credit below 1 counts as nothing, which the case of 0.6 below relies on.
  getMerchant: async () => ({ id: 'store', store_credit_points_mode: true }),
  page: {},
}

test('an order is confirmed even if the backend’s answer has no bill', () => {
  const backendAnswer = { order: { id: 'a magnum', total_amount: 60, price_descriptors: null } }
  const order = { customer: { id: 'june' }, backendAnswer, lines: [] } as unknown as ConfirmedOrder
  const leave = mount(() => <ConfirmationScreen flow={flow} order={order} />, document.body)
  expect(document.body.textContent).toContain('$60.00')
  leave()
})

// The pop-up waits for a timer of 1000 ms. Advancing the fake clock by 2000 ms passes it, and also
// lets the promise of the store's record settle first.
test('the shopper is congratulated once on at least one point of credit', async () => {
  vi.useFakeTimers()
  const visit = async (id: string, store_credit_earned: number) => {
    const backendAnswer = { order: { id, total_amount: 60, store_credit_earned } }
    const order = {
      customer: { id: 'june' },
      backendAnswer,
      lines: [],
    } as unknown as ConfirmedOrder
    const page = document.body.appendChild(document.createElement('div'))
    const leave = mount(() => <ConfirmationScreen flow={flow} order={order} />, page)
    await vi.advanceTimersByTimeAsync(2000)
    leave()
    // Counts in the whole document, so a pop-up left from an earlier visit is included. The third
    // visit repeats an id, and the count must stay at 1.
    return document.querySelectorAll('.congrats-container').length
  }
  expect(await visit('a glass', 0.6)).toBe(0)
  expect(await visit('a case', 2)).toBe(1)
  expect(await visit('a case', 2)).toBe(1)
})
