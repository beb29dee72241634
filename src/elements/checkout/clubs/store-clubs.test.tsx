// @vitest-environment jsdom
import '../../../../stand-ins/post-message'
import { expect, test, vi } from 'vitest'
import { call, register } from '../../../bridge/remote-function'
import type { BackendRequest } from '../../../bridge/remote-functions'
import { ClubModel } from '../../../models/club-model'
import { inBackground } from '../../../tools/in-background'
import { mount } from '../../../view/redraw'
import { StoreClubs } from './store-clubs'

/**
 * The steps below queue one answer at a time with `mockReturnValueOnce`. A request without a
 * queued answer gets `undefined`.
 */
const backend = vi.fn((_: BackendRequest): unknown => undefined)
register('SDK_doJSON', async request => backend(request) as never)
register('Customer_getCustomer', async () => null)

const club = { id: 'c', name: 'Four', amount: 25.5, cycle: 'month', image: '/c.svg' }
/**
 * Only the membership differs between the answers, so a change of the button must come from a new
 * load.
 */
const createClubsAnswer = (membership: { subscribed: boolean }) => ({
  result: 0,
  data: [{ ...club, ...membership }],
})
const getPageText = () => document.body.textContent
const findButton = (hook: string) => document.querySelector<HTMLElement>(`[data-hook=${hook}]`)

test('the list shows which clubs the shopper can join', async () => {
  const select = vi.fn()
  const subscribe = vi.fn()
  const merchant = { id: 'm1', wine_club: { name: 'Table' } }
  // The first load has to fail, so that the page shows this description and a button to try again.
  backend.mockReturnValueOnce({ result: 5, description: 'Closed' })
  const view = () => (
    <StoreClubs
      merchant={merchant}
      clubSelectedCallback={select}
      subscribeToClubCallback={subscribe}
    />
  )
  mount(view, document.body)
  await expect.poll(getPageText).toContain('Closed')
  // The answer is queued before the click, because the retry may ask for it right away.
  backend.mockReturnValueOnce(createClubsAnswer({ subscribed: false }))
  document.querySelector<HTMLElement>('[role=alert] button')!.click()
  await expect.poll(getPageText).toContain('$25.50 /month')

  findButton('club-subscribe-button')!.click()
  expect(subscribe.mock.calls[0]![0]).toMatchObject({ id: 'c', amount: 25.5 })
  // Subscribing hands over the checkout fields, while selecting a club below hands over the
  // `ClubModel` itself.
  expect(subscribe.mock.calls[0]![0]).not.toBeInstanceOf(ClubModel)
  // The title's link is stretched over the card, but joining a club must not open its page as
  // well.
  expect(select).not.toHaveBeenCalled()
  document.querySelector<HTMLElement>('.feature-name button')!.click()
  expect(select.mock.calls[0]![0]).toBeInstanceOf(ClubModel)

  backend.mockReturnValueOnce(createClubsAnswer({ subscribed: true }))
  // Nothing is clicked or mounted again here: this call alone must make the list on the page load
  // its clubs anew.
  inBackground(call('Customer_CustomerChanged', { id: 'june' } as never))
  await expect.poll(() => findButton('club-subscribed-button')).not.toBeNull()
  expect(findButton('club-subscribe-button')).toBeNull()
})
