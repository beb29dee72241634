// @vitest-environment jsdom
import { render } from 'preact'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { MerchantRecord } from '../client/records/merchant'
import { MerchantStatus } from './merchant-status'

// The time has no zone, so it is local, and the `wed` hours in the tests are today's everywhere.
beforeEach(() => {
  // A Wednesday
  vi.useFakeTimers({ now: new Date('2027-03-03T11:00') })
})
afterEach(() => {
  vi.useRealTimers()
})

const day = (opening: string, closing: string) => ({ opening, closing })
const PICKUP_AND_DELIVERY = { pickup: true, delivery: true }

// The last store has only delivery hours. They are enough for a status to show, but give no next
// opening, so the text is "Closed" and not "Opens at".
test.each<[what: string, store: Partial<MerchantRecord>, full: string, short: string]>([
  [
    'open',
    { business_hours: { wed: day('10:00', '21:00') } },
    'Open Now: 10:00 am - 9:00 pm',
    'Open',
  ],
  [
    'opening today',
    { business_hours: { wed: day('14:00', '21:00') } },
    'Opens at: 14:00',
    'Opens at 14:00',
  ],
  [
    'opening on Friday',
    { business_hours: { fri: day('9:30', '21:00') } },
    'Opens at: Friday, 9:30',
    'Opens at Friday, 9:30',
  ],
  ['closed, but delivers', { delivery_hours: { wed: day('10:00', '21:00') } }, 'Closed', 'Closed'],
])('shows the status of a store that is %s', (_, hours, full, short) => {
  const merchant = { id: 'store', ...PICKUP_AND_DELIVERY, ...hours }
  // `textContent` joins neighbouring elements without a space, so the offer types stick to the
  // status. They appear only in the detailed form.
  expect(textOf(merchant, true)).toBe(`${full}PickupDelivery`)
  expect(textOf(merchant)).toBe(short)
})

// The pickup and delivery flags are set to show that they stay hidden too if there are no hours.
test('without opening hours only the number of products shows', () => {
  const merchant = {
    id: 'store',
    ...PICKUP_AND_DELIVERY,
    available_products: [{ id: 'a' }, { id: 'b' }],
  }
  expect([textOf(merchant, true), textOf({ id: 'store' })]).toEqual(['2 items', ''])
})

function textOf(merchant: MerchantRecord, isFull?: boolean) {
  const element = document.createElement('div')
  render(<MerchantStatus merchant={merchant} isDetailed={isFull} />, element)
  return element.textContent
}
