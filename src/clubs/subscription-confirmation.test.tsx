// @vitest-environment jsdom
import { expect, test } from 'vitest'
import { clubs } from '../../stand-ins/backend/shop/clubs'
import { ClubModel } from '../models/club-model'
import { mount } from '../view/redraw'
import { SubscriptionConfirmation } from './subscription-confirmation'

test('the confirmation says how much of the fee is tax, because the checkout had both apart', () => {
  const subscription = {
    customer: {},
    club: new ClubModel(clubs[0]),
    offer_type: 'delivery' as const,
    delivery_fee: 8.56,
    shipping_fee: 0,
    total_amount: 82.39,
  }
  const page = { continueShopping() {} }
  const view = () => <SubscriptionConfirmation page={page} subscription={subscription} />
  const unmount = mount(view, document.body)
  expect(document.body.textContent).toContain(
    'Delivery Fee:$8.56Tax Amount:$4.83Total Amount:$82.39The delivery fee includes $0.56 tax.',
  )
  unmount()
})
