// @vitest-environment jsdom
import '../../../../stand-ins/post-message'
import { afterAll, afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { register } from '../../../bridge/remote-function'
import type { BackendRequest } from '../../../bridge/remote-functions'
import { mount } from '../../../view/redraw'
import { defineElement } from '../../define-element'
import { eventDateText, eventHoursText } from './event-date-text'
import { EventFilter } from './event-filter'
import { storeEventsElementSpec } from './events-element'
import { SingleEventRow } from './events-list'
import { EventsWithFilter } from './events-with-filter'

type Answer = (titles: string[]) => void
/**
 * The requests in the order in which they were sent. A test settles them by index, so it can also
 * answer them out of order.
 */
const sentRequests: (BackendRequest & { answer: Answer; refuse(): void })[] = []
// Takes the place of the backend: the promise stays pending until the test calls `answer` or
// `refuse`.
register('SDK_doJSON', request => {
  return new Promise(resolve => {
    const answer: Answer = titles =>
      resolve({ result: 0, data: { events: titles.map(title => ({ id: title, title })) } } as never)
    const refuse = () => resolve({ result: 5, description: 'Closed' } as never)
    sentRequests.push({ ...request, answer, refuse })
  })
})
// Done once for all tests, because the name of a custom element can't be registered twice.
defineElement(storeEventsElementSpec(EventsWithFilter))

// The expected values need this zone: midnight there is 05:00 UTC in January.
beforeAll(() => void vi.stubEnv('TZ', 'America/New_York'))
beforeEach(() => {
  // Emptied in place, because the function registered above keeps adding to this same array.
  sentRequests.length = 0
  // Clears the saved filter as well, which the next test's element would otherwise start with.
  history.replaceState(null, '', '/')
})
afterEach(() => document.body.replaceChildren())
afterAll(() => void vi.unstubAllEnvs())

function addElement(merchantId?: string) {
  const element = document.createElement('pm-elements.pm-events')
  Object.assign(element, { merchantId })
  document.body.append(element)
  return element as HTMLElement & EventsWithFilter['props']
}
const getShownTitles = () =>
  [...document.querySelectorAll('.feature-name')].map(name => name.textContent)
const findTab = (name: string) =>
  [...document.querySelectorAll<HTMLElement>('[role=tab]')].find(tab => tab.textContent === name)!
const expectRequests = (count: number) => expect.poll(() => sentRequests.length).toBe(count)

// The four requests are the first list of m1, its past events, the list of m2 and the retry after
// the refusal.
test('the list shows only the events of the last request', async () => {
  const element = addElement()
  expect(document.querySelector('[role=status]')).not.toBeNull()
  element.merchantId = 'm1'
  await expectRequests(1)
  findTab('Past').click()
  await expectRequests(2)
  sentRequests[1]!.answer(['Harvest'])
  await expect.poll(getShownTitles).toEqual(['Harvest'])
  // The older request is answered last. Its list belongs to a filter that is no longer chosen.
  sentRequests[0]!.answer(['Tomorrow'])
  // An ignored answer leaves nothing to poll for, so this gives a wrong redraw the time to appear.
  await new Promise(resolve => setTimeout(resolve, 50))
  expect(getShownTitles()).toEqual(['Harvest'])
  element.merchantId = 'm2'
  await expectRequests(3)
  expect(sentRequests[2]!.url).toContain('m2')
  // The store is part of the key of `AsyncContent`, so the old list goes away before m2 has
  // answered.
  await expect.poll(getShownTitles).toEqual([])
  sentRequests[2]!.refuse()
  await expect.poll(() => document.body.textContent).toContain('Closed')
  document.querySelector<HTMLElement>('[role=alert] button')!.click()
  await expectRequests(4)
  sentRequests[3]!.answer([])
  await expect.poll(() => document.body.textContent).toContain('No Events')
})

test('a tap on a link in an event’s card does not open the event', () => {
  const page = document.body.appendChild(document.createElement('main'))
  const onClick = vi.fn()
  // Runs in the capture phase and keeps the links from navigating, while the click still travels
  // on to the listener below.
  page.addEventListener('click', tap => tap.preventDefault(), true)
  page.addEventListener('click', onClick)
  const links = { email: 'a@b.example', phone_number: '1', online_event_url: 'https://b.example' }
  mount(() => <SingleEventRow event={{ id: 'e', title: 'Harvest', ...links }} />, page)
  for (const link of page.querySelectorAll('a')) link.click()
  page.querySelector<HTMLElement>('.feature-name button')!.click()
  // The one call comes from the button in the title. Clicks on the links must not get as far as
  // the page.
  expect(onClick).toHaveBeenCalledOnce()
})

test('the filter is still there when the shopper returns to the list', async () => {
  history.replaceState({ router: 7 }, '', '/?from=mail')
  addElement('m1')
  findTab('This Week').click()
  const box = document.querySelector<HTMLInputElement>('[type=search]')!
  // The typed text itself contains "%25". It is saved as "50%2525 off" and decoded once to "50%25
  // off"; without the encoding it would return as "50% off".
  box.value = '50%25 off'
  box.dispatchEvent(new Event('input'))
  box.form!.requestSubmit()
  // The same words again leave the key of `AsyncContent` unchanged, so no further request is
  // expected.
  box.form!.requestSubmit()
  await expectRequests(2)
  document.body.replaceChildren()
  expect(history.state).toMatchObject({ router: 7 })
  // A new element has a new `EventFilter`, so the period and the words can only come from the
  // browser's history.
  addElement('m1')
  await expectRequests(3)
  expect(sentRequests[2]!.data).toMatchObject({ text: '50%25 off', end_time: expect.any(String) })
  expect(findTab('This Week').getAttribute('aria-selected')).toBe('true')
})

// Only the listed fields are compared. "constructor" is a name that objects inherit, not a period,
// so "upcoming" stays. The week of Thursday, 8 January runs from Sunday the 4th at 05:00 UTC to
// the last millisecond of Saturday the 10th, which is 04:59:59.999 UTC on the 11th.
test.each([
  [{}, { start_time: '2026-01-08T17:00:00.000Z', order_by: 'start_time ASC' }],
  [{ event_state: 'constructor' }, { start_time: '2026-01-08T17:00:00.000Z' }],
  [
    { event_state: 'this_week', event_store: 'm2' },
    {
      start_time: '2026-01-04T05:00:00.000Z',
      end_time: '2026-01-11T04:59:59.999Z',
      merchant_ids: ['m2'],
    },
  ],
  [{ event_state: 'this_month' }, { end_time: '2026-02-01T04:59:59.999Z' }],
  [
    { event_state: 'past', event_search: 'rum%20%26%20cigars' },
    { end_time: '2026-01-08T17:00:00.000Z', order_by: 'start_time DESC', text: 'rum & cigars' },
  ],
])('the filter %j requests %j', (params, query) => {
  // `backendQuery` reads the clock, so the time is fixed first. Noon in New York is the 17:00 UTC
  // of the expected queries.
  vi.useFakeTimers({ now: new Date('2026-01-08T12:00:00-05:00') })
  expect(new EventFilter(params).backendQuery).toMatchObject(query)
  vi.useRealTimers()
})

// Equal times show one hour instead of a range. 04:30 to 06:00 UTC crosses midnight in New York,
// from 11:30 PM to 1 AM, so the first text holds both days with their hours and the second is
// empty. Without a start, both are empty.
test.each([
  ['2026-01-08T23:00Z', '2026-01-09T02:00Z', 'Thu, Jan, 08, 2026', '6:00 PM - 9:00 PM EST'],
  ['2026-01-08T23:00Z', '2026-01-08T23:00Z', 'Thu, Jan, 08, 2026', '6:00 PM EST'],
  [
    '2026-01-09T04:30Z',
    '2026-01-09T06:00Z',
    'Thu, Jan, 08 11:30PM - Fri, Jan, 09, 2026 1AM EST',
    '',
  ],
  [undefined, '2026-01-09T06:00Z', '', ''],
])('the times on an event’s card, from %s to %s', (start_time, end_time, day, hours) => {
  const event = { id: 'e', start_time, end_time }
  expect([eventDateText(event), eventHoursText(event)]).toEqual([day, hours])
})
