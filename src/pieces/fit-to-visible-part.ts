import { isMainWindow } from '../bridge/page/main-window'

/** With less height a pop-up could not show its picture and text beside its buttons. */
const LEAST = 480

const covers = new Set<HTMLElement>()

/**
 * A frame may be as high as its content, and only a part of it on the shopper's screen. What covers
 * such a page keeps to that part: its style sheet knows it by `--pm-above` and `--pm-below`. Where that
 * part is low, it begins at its top, and the page around the frame moves up for whoever has opened it:
 * the button that she needs next would be below her screen.
 */
export function fitToVisiblePart(cover: HTMLElement) {
  if (isMainWindow()) return
  covers.add(cover)
  measure(cover, above => {
    if (!document.hasFocus()) return
    bringInSight(above)
    measure(cover)
  })
  addEventListener('resize', measureAll)
}

/** Waits until the shopper sees an element, also in a frame that is as high as its content. */
export function waitUntilVisible(element: Element): Promise<void> {
  return new Promise(resolve => {
    const observer = new IntersectionObserver(entries => {
      if (!entries.some(entry => entry.isIntersecting)) return
      observer.disconnect()
      resolve()
    })
    observer.observe(element)
  })
}

/** Browsers scroll the page around a frame only to what is not fixed in it. */
function bringInSight(above: number) {
  const place = document.createElement('div')
  place.style.cssText = `position: absolute; top: ${scrollY + above}px; height: ${LEAST}px`
  document.body.append(place)
  place.scrollIntoView({ block: 'nearest', behavior: 'instant' })
  place.remove()
}

/** Behind the cover the page may still be growing, or turn to a shorter one. */
function measureAll() {
  for (const cover of covers)
    if (cover.isConnected) measure(cover)
    else covers.delete(cover)
}

function measure(cover: HTMLElement, whenLow?: (above: number) => void) {
  const observer = new IntersectionObserver(([entry]) => {
    observer.disconnect()
    // A spinner may be gone before the browser has measured it, which then says that nothing of it is seen.
    if (!cover.isConnected) return
    const { top, bottom } = entry!.intersectionRect
    const above = Math.max(0, Math.min(top, innerHeight - LEAST))
    const below = Math.max(0, innerHeight - Math.max(bottom, above + LEAST))
    const isCut = above + below > 1
    const isLow = isCut && bottom - above < LEAST
    const { style } = cover
    style.setProperty('--pm-above', `${above}px`)
    style.setProperty('--pm-below', `${below}px`)
    style.setProperty('--pm-stand', isLow ? 'start' : 'center')
    style.setProperty('--pm-overscroll', isCut ? 'auto' : 'contain')
    style.touchAction = isCut ? 'pan-y pinch-zoom' : ''
    if (isLow) whenLow?.(above)
  })
  observer.observe(cover)
}
