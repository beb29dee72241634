// @vitest-environment jsdom
import '../../../stand-ins/own-messages'
import { expect, test, vi } from 'vitest'
import { CustomerWidgetService } from '../../shopper/customer-widget-service'
import { mount } from '../../view/refresh'
import type { ConfirmedOrder } from './checkout-shell'
import { ConfirmationScreen } from './confirmation-screen'

test('whoever comes back to an order is not congratulated again', () => {
  vi.useFakeTimers()
  const answer = { order: { id: 'one', total_amount: 60, store_credit_earned: 2 } }
  const order = { customer: { id: 'june' }, answer, lines: [] } as unknown as ConfirmedOrder
  const shell = {
    customers: new CustomerWidgetService(),
    getMerchant: async () => ({ id: 'store' }),
    around: {},
  }
  const visit = () => {
    const page = document.body.appendChild(document.createElement('div'))
    const leave = mount(() => <ConfirmationScreen shell={shell} order={order} />, page)
    vi.advanceTimersByTime(2000)
    leave()
    return document.querySelectorAll('.congrats-container').length
  }
  expect([visit(), visit()]).toEqual([1, 1])
})
