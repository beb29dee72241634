// @vitest-environment jsdom
import '../../stand-ins/post-message'
import { expect, test, vi } from 'vitest'
import { PROVIDENCE_ID } from '../../stand-ins/backend/shop/stores'
import { startTestBackend } from '../../stand-ins/start-test-backend'
import { mount } from '../view/redraw'
import { SingleEvent } from './single-event'

// Removes the map. Its script can't load here, and the map would notice this only after the test has ended.
vi.mock('./event-map', () => ({ EventMap: () => null }))

// Covers the way from the select through `EventPage`, which writes the store's address into the
// event, to the address button.
test('an event shows the address of the selected store', async () => {
  const backend = await startTestBackend()
  const view = () => <SingleEvent merchantId={PROVIDENCE_ID} eventId="wharf-weekend" />
  const unmount = mount(view, document.body)
  // `expect.fail()` throws, which makes `waitFor` try again until the event has loaded and the
  // select exists.
  const stores = await vi.waitFor(() => document.querySelector('select') ?? expect.fail())
  // Queries the button anew at each call, so it sees the current page.
  const shown = () => [
    stores.selectedOptions[0]?.textContent,
    document.querySelector('button.pm-item')?.textContent,
  ]
  expect(shown()).toEqual([expect.stringMatching('Newport'), expect.stringMatching('Newport')])
  // "1" is the store's position in the list. Setting it by script fires no event, hence the
  // dispatch below.
  stores.value = '1'
  stores.dispatchEvent(new Event('change', { bubbles: true }))
  const providence = expect.stringMatching('Providence')
  await vi.waitFor(() => expect(shown()).toEqual([providence, providence]))
  unmount()
  await backend.close()
})
