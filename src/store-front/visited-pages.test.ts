// @vitest-environment jsdom
import { expect, test, vi } from 'vitest'
import { VisitedPages } from './visited-pages'

test('a list that loads slowly scrolls back to its old position, until the shopper does something', () => {
  const clock = vi.spyOn(Date, 'now').mockReturnValue(0)
  // The furthest that the fake page can scroll; `scrollTo` below cuts larger values down to it, as
  // a short page would.
  let height = 5000
  window.scrollTo = (options?: unknown) => {
    window.scrollY = Math.min(height, Object(options).top)
  }
  let showState!: (to: object, from: object) => void
  const visitedPages = new VisitedPages({
    onStateChange: (listener: typeof showState) => (showState = listener),
  } as never)
  const list = { name: 'search', params: {} }
  const product = { name: 'product', params: {} }
  const goBack = () => {
    scrollTo({ top: 2400 })
    showState(product, list)
    scrollTo({ top: 0 })
    // This has to come before the list is shown again, because the saved 2400 is looked up only
    // during a step back.
    dispatchEvent(new Event('popstate'))
    showState(list, product)
  }
  const drawAt = (time: number, newHeight: number) => {
    clock.mockReturnValue(time)
    height = newHeight
    visitedPages.setScrollAndFocus(document.body)
    return scrollY
  }
  goBack()
  // 900 and 1400 fall short of 2400, so the scroll stays pending until the third drawing, well
  // within the ten seconds.
  expect([drawAt(500, 900), drawAt(2500, 1400), drawAt(4000, 5000)]).toEqual([900, 1400, 2400])
  goBack()
  drawAt(4500, 900)
  // The wheel drops the pending scroll, so later growth moves nothing.
  dispatchEvent(new Event('wheel'))
  expect(drawAt(5000, 5000)).toBe(900)
})
