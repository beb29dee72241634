// @vitest-environment jsdom
import '../../stand-ins/post-message'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { Backend } from '../../stand-ins/backend/backend'
import { PROVIDENCE_ID } from '../../stand-ins/backend/shop/stores'
import { SHOPPER_ADA } from '../../stand-ins/shoppers'
import { startTestBackend } from '../../stand-ins/start-test-backend'
import { CustomerService } from '../shopper/customer-service'
import { mount } from '../view/redraw'
import { SubscriptionInfo } from './subscription-info'

let backend: Backend
let unmount = () => {}
beforeEach(async () => {
  backend = await startTestBackend()
  await new CustomerService().createUser(SHOPPER_ADA, PROVIDENCE_ID)
})
afterEach(() => {
  unmount()
  backend.close()
})

const club = { id: 'everyday-four' }
const page = { continueShopping() {} }
const shows = (text: string) => vi.waitFor(() => expect(document.body.textContent).toContain(text))

test('a membership that did not load can be loaded again', async () => {
  backend.faults.break('wineClubs.getSubscriptionInfo', 500)
  const view = () => <SubscriptionInfo page={page} merchantId={PROVIDENCE_ID} club={club} />
  unmount = mount(view, document.body)
  await shows('Your membership didn’t load')
  backend.faults.heal()
  const retryButton = [...document.querySelectorAll('button')].find(
    ({ textContent }) => textContent === 'Try again',
  )
  retryButton!.click()
  // Now the backend answers that the shopper is no member of this club.
  await shows('Please check again in a few hours')
})

test('a membership without a date for the next bottles still shows its start date', async () => {
  const membership = { created_at: '2027-02-04', billing_day: null }
  backend.database.customers[0]!.clubMemberships.set(club.id, membership as never)
  const view = () => <SubscriptionInfo page={page} merchantId={PROVIDENCE_ID} club={club} />
  unmount = mount(view, document.body)
  await shows('Start Date:Feb 4, 2027')
})

test.each([
  // [club, amounts of the membership, expected lines between the fees and the tax]
  ['cellar-two', [120, 8, 8.96, 140.17], 'Breakage cover:$3.21'],
  ['everyday-four', [69, undefined, 5.67, 86.67], 'Add-ons:$12.00'],
  ['cellar-two', [120, undefined, 8.4, 118.4], 'Discount:-$10.00'],
])(
  'the bill of a membership in %s has a line for each part of its total',
  async (id, amounts, lines) => {
    const [amount, delivery_fee, tax_amount, total_amount] = amounts
    const membership = { amount, delivery_fee, tax_amount, total_amount }
    backend.database.customers[0]!.clubMemberships.set(id, membership as never)
    const view = () => <SubscriptionInfo page={page} merchantId={PROVIDENCE_ID} club={{ id }} />
    unmount = mount(view, document.body)
    const fee = delivery_fee ? `Delivery Fee:$${delivery_fee}.00` : ''
    await shows(`Subtotal Amount:$${amount}.00${fee}${lines}Tax Amount:`)
  },
)
