// @vitest-environment jsdom
import '../../stand-ins/post-message'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { Backend } from '../../stand-ins/backend/backend'
import { messages } from '../../stand-ins/backend/shop/messages'
import { PROVIDENCE_ID } from '../../stand-ins/backend/shop/stores'
import { startTestBackend } from '../../stand-ins/start-test-backend'
import { mount } from '../view/redraw'
import { Notifications } from './notifications'

let backend: Backend
let unmount = () => {}
beforeEach(async () => {
  backend = await startTestBackend()
})
// The view goes before its backend, so that no mounted list is left to call a closed one.
// `unmount` starts as an empty function, which keeps this working if a test fails before it mounts
// anything.
afterEach(() => {
  unmount()
  backend.close()
})

const notifications = () => [...document.querySelectorAll('article')]
const button = (name: string) =>
  [...document.querySelectorAll('button')].find(({ textContent }) => textContent === name)

test('the list stays on the screen if more notifications don’t load', async () => {
  const onActionsClick = vi.fn()
  const view = () => <Notifications merchantId={PROVIDENCE_ID} onActionsClick={onActionsClick} />
  unmount = mount(view, document.body)
  await vi.waitFor(() => expect(notifications()).toHaveLength(30))
  button('Use Coupon')!.click()
  const useCoupon = expect.objectContaining({ callback: 'push.useCoupon' })
  expect(onActionsClick).toHaveBeenCalledWith(
    [useCoupon],
    expect.objectContaining({ active: true }),
  )

  backend.faults.refuse('merchants.getMessages', { result: 2 })
  button('Load More...')!.click()
  await vi.waitFor(() => expect(button('Try again')).toBeDefined())
  // The failed call keeps the first page: as long as there are results, the list is drawn and not
  // the placeholder for a failure.
  expect(notifications()).toHaveLength(30)
  backend.faults.heal()
  button('Try again')!.click()
  // The second page brings the other 11: 30 + 11 = 41. Nothing is left to load then, so the button
  // goes away.
  await vi.waitFor(() => expect(notifications()).toHaveLength(41))
  expect(button('Load More...')).toBeUndefined()
  const oldNotifications = notifications().filter(({ className }) => className.includes('old'))
  expect(oldNotifications.length).toBeGreaterThan(20)
  // Old cards are drawn without the handler, and a card without it has no button.
  expect(
    oldNotifications.flatMap(notification => [...notification.querySelectorAll('button')]),
  ).toEqual([])
})

test('after "Load More...", the focus moves to the first notification that is new in the list', async () => {
  // jsdom says that the window has lost the focus when the focused button is gone. Browsers don't.
  vi.spyOn(document, 'hasFocus').mockReturnValue(true)
  // An active notification belongs under “What’s new”. When it arrives with the second page, its
  // card goes above the old ones already shown, so the first new card is not simply the 31st.
  const oldest = messages.at(-1)!
  oldest.active = true
  unmount = mount(() => <Notifications merchantId={PROVIDENCE_ID} />, document.body)
  await vi.waitFor(() => expect(notifications()).toHaveLength(30))
  button('Load More...')!.focus()
  button('Load More...')!.click()
  await vi.waitFor(() => expect(document.activeElement?.tagName).toBe('ARTICLE'))
  expect(document.activeElement!.textContent).toContain(oldest.title)
})
