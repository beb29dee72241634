import { isMainWindow } from '../bridge/page/main-window'

/** In px: with less height, a pop-up can't show its picture and text together with its buttons. */
const MIN_HEIGHT = 480
/** In px: a modal needs less height, because its middle scrolls between its title and its buttons. */
const MIN_MODAL_HEIGHT = 280

/** The views that cover this frame. They are measured again when the frame has another size. */
const covers = new Set<HTMLElement>()

/**
 * Keeps a view that covers a frame within the part of the frame that the shopper sees. A frame may be as high
 * as its content, and so higher than the screen. Style sheets get the hidden heights above and below as
 * `--pm-above` and `--pm-below`. Modals use `--pm-below-modal`: on a phone held sideways they end at the
 * window's lower edge, while a pop-up reaches below that edge and the shopper scrolls to its buttons.
 *
 * If less than `MIN_HEIGHT` px are visible, the shopper wouldn't see the view's buttons. Then the page around
 * the frame scrolls to show more of the frame, but only if the focus is in this frame.
 */
export function fitToVisiblePart(cover: HTMLElement) {
  if (isMainWindow()) return
  covers.add(cover)
  fitCover(cover, above => {
    if (!document.hasFocus()) return
    scrollOuterPage(above)
    fitCover(cover)
  })
  addEventListener('resize', fitAllCovers)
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

/**
 * Scrolls the page around the frame, so that it shows `MIN_HEIGHT` px of the frame, from `above` px below the
 * frame's top. The browser can't scroll to the view itself, which has a fixed position. So this adds an
 * element at the same place, scrolls to it, and removes it.
 */
function scrollOuterPage(above: number) {
  const marker = document.createElement('div')
  marker.style.cssText = `position: absolute; top: ${scrollY + above}px; height: ${MIN_HEIGHT}px`
  document.body.append(marker)
  marker.scrollIntoView({ block: 'nearest', behavior: 'instant' })
  marker.remove()
}

/** Measures the views in `covers` again, because the frame's page may have become higher or lower. */
function fitAllCovers() {
  for (const cover of covers)
    if (cover.isConnected) fitCover(cover)
    else covers.delete(cover)
}

function fitCover(cover: HTMLElement, whenTooSmall?: (above: number) => void) {
  const observer = new IntersectionObserver(([entry]) => {
    observer.disconnect()
    // If a cover is removed before the browser has measured it, the entry reports that nothing of it is
    // visible.
    if (!cover.isConnected) return
    const { top, bottom } = entry!.intersectionRect
    const above = Math.max(0, Math.min(top, innerHeight - MIN_HEIGHT))
    const below = Math.max(0, innerHeight - Math.max(bottom, above + MIN_HEIGHT))
    const belowModal = Math.max(0, innerHeight - Math.max(bottom, above + MIN_MODAL_HEIGHT))
    const isCut = above + below > 1
    const isTooSmall = isCut && bottom - above < MIN_HEIGHT
    const { style } = cover
    style.setProperty('--pm-above', `${above}px`)
    style.setProperty('--pm-below', `${below}px`)
    style.setProperty('--pm-below-modal', `${belowModal}px`)
    style.setProperty('--pm-stand', isTooSmall ? 'start' : 'center')
    style.setProperty('--pm-overscroll', isCut ? 'auto' : 'contain')
    // A merchant's header can cover the modal's title. The shopper then scrolls the merchant's page to see it.
    style.setProperty('--pm-modal-overscroll', isTooSmall ? 'auto' : 'contain')
    style.touchAction = isCut ? 'pan-y pinch-zoom' : ''
    if (isTooSmall) whenTooSmall?.(above)
  })
  observer.observe(cover)
}
