// @vitest-environment jsdom
import { render } from 'preact'
import { expect, test } from 'vitest'
import { StoreHoursTable } from './store-hours-table'

// An empty `original_hours` means that the store is usually closed on that day. It yields a single
// crossed-out "Closed", for the opening, and nothing for the closing. So two days give three
// texts.
test('the usual hours of a holiday are crossed out', () => {
  const holiday = { opening: '10:00', closing: '16:00' }
  const business_hours = {
    sat: { ...holiday, original_hours: { opening: '09:00', closing: '21:00' } },
    sun: { ...holiday, original_hours: {} },
  }
  const element = document.createElement('div')
  render(<StoreHoursTable merchant={{ id: 'store', business_hours }} />, element)
  const usual = [...element.querySelectorAll('del')].map(({ textContent }) => textContent?.trim())
  expect(usual).toEqual(['9:00 am', '9:00 pm', 'Closed'])
})
