// @vitest-environment jsdom
import { expect, test, vi } from 'vitest'
import { placeToastsBelowContent } from './room-for-toasts'
import { openToast } from './toast'

test('a toast shows at the bottom of the scrolled content, or at the top if the bottom is out of view', async () => {
  let setVisibleBottom = (_bottom: number) => {}
  vi.stubGlobal(
    'IntersectionObserver',
    class {
      /**
       * Keeps the observer's callback, so that the test can report later how much of the frame is
       * in view.
       */
      constructor(callback: (entries: object[]) => void) {
        setVisibleBottom = bottom =>
          callback([{ isIntersecting: true, intersectionRect: { bottom } }])
      }
      observe() {}
      disconnect() {}
    },
  )
  Object.assign(visualViewport!, { offsetTop: 0, height: 1500 })
  document.body.innerHTML = '<div class="pm-content" style="margin: 0"></div>'
  const scrolled = document.querySelector<HTMLElement>('.pm-content')!
  Object.defineProperty(scrolled, 'offsetHeight', { value: 1300 })
  // jsdom has no layout and returns no rectangles, so the content would count as hidden and the
  // toast wouldn't be placed.
  scrolled.getClientRects = () => [{}] as never
  placeToastsBelowContent()
  openToast({ message: 'Only one left' })
  const isAtFoot = () => document.querySelector('.toast-top-center.at-foot') !== null
  // The content ends at 1300 px, above the visible bottom at 1500 px.
  await vi.waitFor(() => expect(isAtFoot()).toBe(true))
  // The shopper sees only the upper 400 px of the frame.
  setVisibleBottom(400)
  // The visible bottom is now the smaller of 1500 and 400, which is above the content's end.
  await vi.waitFor(() => expect(isAtFoot()).toBe(false))
})
