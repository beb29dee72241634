// @vitest-environment jsdom
import { expect, test, vi } from 'vitest'
import { makeRoomForToasts } from './room-for-toasts'
import { openToast } from './toast'

test('a message is read at the foot of what she scrolls, or at the top where she sees no foot', async () => {
  let see = (_bottom: number) => {}
  vi.stubGlobal(
    'IntersectionObserver',
    class {
      constructor(tell: (entries: object[]) => void) {
        see = bottom => tell([{ isIntersecting: true, intersectionRect: { bottom } }])
      }
      observe() {}
      disconnect() {}
    },
  )
  Object.assign(visualViewport!, { offsetTop: 0, height: 1500 })
  document.body.innerHTML = '<div class="pm-content" style="margin: 0"></div>'
  const scrolled = document.querySelector<HTMLElement>('.pm-content')!
  Object.defineProperty(scrolled, 'offsetHeight', { value: 1300 })
  scrolled.getClientRects = () => [{}] as never
  makeRoomForToasts()
  openToast({ message: 'Only one left' })
  const isAtFoot = () => document.querySelector('.toast-top-center.at-foot') !== null
  await vi.waitFor(() => expect(isAtFoot()).toBe(true))
  // The page around the frame shows only its beginning.
  see(400)
  await vi.waitFor(() => expect(isAtFoot()).toBe(false))
})
