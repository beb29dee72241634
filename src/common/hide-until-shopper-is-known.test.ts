// @vitest-environment jsdom
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { hideUntilShopperIsKnown } from './hide-until-shopper-is-known'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => vi.useRealTimers())

const isHidden = () => document.body.classList.contains('pm-left-by-shopper')

test('what a signed-in shopper has left is hidden on the way back until the shopper is known', async () => {
  let isSignedIn = false
  // Each return to the page calls `findShopper` once and adds its resolver here, so `answers[1]`
  // belongs to the second return.
  const answers: (() => void)[] = []
  const findShopper = () => new Promise<void>(resolve => void answers.push(resolve))
  hideUntilShopperIsKnown(() => isSignedIn, findShopper)
  const goAwayAndBack = () => {
    dispatchEvent(new PageTransitionEvent('pagehide', { persisted: true }))
    dispatchEvent(new PageTransitionEvent('pageshow', { persisted: true }))
  }
  // While nobody is signed in, `pagehide` leaves the class off, so the page shows although this
  // first request is never answered.
  goAwayAndBack()
  expect([isHidden(), answers.length]).toEqual([false, 1])

  isSignedIn = true
  goAwayAndBack()
  await vi.advanceTimersByTimeAsync(4_000)
  expect(isHidden()).toBe(true)
  answers[1]!()
  await vi.advanceTimersByTimeAsync(100)
  expect(isHidden()).toBe(false)

  // The backend doesn't answer. The time begins anew with each return.
  goAwayAndBack()
  // The first return's wait of 5,000 ms ends 900 ms into this stretch (4,000 + 100 have passed).
  // It is no longer the latest return, so it must not show the page.
  await vi.advanceTimersByTimeAsync(4_900)
  expect(isHidden()).toBe(true)
  await vi.advanceTimersByTimeAsync(200)
  expect(isHidden()).toBe(false)
})
