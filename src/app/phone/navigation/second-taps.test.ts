// @vitest-environment jsdom
import { expect, test, vi } from 'vitest'
import type { Router } from '../../../view/router'
import type { PhoneScreens } from '../app-router'
import { ignoreSecondTaps } from './second-taps'

// Places are compared by identity, and `goTo` sets a new `current` object each time, so every call
// counts as a change of screen.
test('a second tap is ignored if the first one has changed the screen', () => {
  const router: Pick<Router<PhoneScreens>, 'current'> = {}
  const goTo = (name: string) => Object.assign(router, { current: { name } })
  goTo('checkout')
  ignoreSecondTaps(router)
  const pressed = vi.fn()
  document.body.onclick = pressed
  const tap = (detail: number) =>
    document.body.dispatchEvent(new MouseEvent('click', { detail, bubbles: true }))

  tap(1)
  tap(2)
  expect(pressed).toHaveBeenCalledTimes(2)
  goTo('login')
  // An ignored tap puts the previous target back, so the third tap is still compared with
  // `checkout` and ignored too.
  tap(2)
  tap(3)
  expect(pressed).toHaveBeenCalledTimes(2)
  tap(1)
  expect(pressed).toHaveBeenCalledTimes(3)
})
