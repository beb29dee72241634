import { isMainWindow } from '../bridge/page/main-window'

/** In px: with less height, a pop-up can't show its picture and text together with its buttons. */
const MIN_POPUP_HEIGHT = 480
/** In px: a modal needs less height, because its middle scrolls between its title and its buttons. */
const MIN_MODAL_HEIGHT = 280

/** The views that cover this frame. They are measured again when the frame has another size. */
const fittedViews = new Set<HTMLElement>()

/**
 * Keeps a view that covers a frame within the part of the frame that the shopper sees. A frame may be as high
 * as its content, and so higher than the screen. Style sheets read how much of the frame is hidden:
 * `--pm-above` is the height above the visible part, and `--pm-below` the height below. A modal uses
 * `--pm-below-modal` in place of `--pm-below`. The two differ only if little is visible, as on a phone held
 * sideways: a modal ends where the visible part ends, and a pop-up reaches further down, so that the shopper
 * scrolls to its buttons.
 *
 * If less than `MIN_HEIGHT` px are visible, the shopper wouldn't see the view's buttons. Then the page around
 * the frame scrolls to show more of the frame, but only if the focus is in this frame.
 */
export function fitToVisiblePart(cover: HTMLElement) {
  if (isMainWindow()) return
  fittedViews.add(cover)
  updateViewStyles(cover, above => {
    if (!document.hasFocus()) return
    scrollOuterPage(above)
    updateViewStyles(cover)
  })
  addEventListener('resize', updateAllViews)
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
  marker.style.cssText = `position: absolute; top: ${scrollY + above}px; height: ${MIN_POPUP_HEIGHT}px`
  document.body.append(marker)
  marker.scrollIntoView({ block: 'nearest', behavior: 'instant' })
  marker.remove()
}

/** Fits the views in `covers` again, because the frame may have become higher or lower. */
function updateAllViews() {
  for (const cover of fittedViews)
    if (cover.isConnected) updateViewStyles(cover)
    else fittedViews.delete(cover)
}

/**
 * Measures which part of a view is visible, and sets the CSS properties that keep the view's content there.
 * Calls `whenTooSmall` with the height above the visible part, if that part is lower than `MIN_HEIGHT`.
 */
function updateViewStyles(cover: HTMLElement, whenTooSmall?: (above: number) => void) {
  const observer = new IntersectionObserver(([entry]) => {
    observer.disconnect()
    // If a cover is removed before the browser has measured it, the entry reports that nothing of it is
    // visible.
    if (!cover.isConnected) return
    const { top, bottom } = entry!.intersectionRect
    const above = Math.max(0, Math.min(top, innerHeight - MIN_POPUP_HEIGHT))
    const below = Math.max(0, innerHeight - Math.max(bottom, above + MIN_POPUP_HEIGHT))
    const belowModal = Math.max(0, innerHeight - Math.max(bottom, above + MIN_MODAL_HEIGHT))
    const isCut = above + below > 1
    const isTooSmall = isCut && bottom - above < MIN_POPUP_HEIGHT
    const { style } = cover
    style.setProperty('--pm-above', `${above}px`)
    style.setProperty('--pm-below', `${below}px`)
    style.setProperty('--pm-below-modal', `${belowModal}px`)
    style.setProperty('--pm-stand', isTooSmall ? 'start' : 'center')
    style.setProperty('--pm-overscroll', isCut ? 'auto' : 'contain')
    // A merchant's header can cover the modal's title. With `auto`, the shopper can scroll the merchant's page
    // from within the modal, and so see the title.
    style.setProperty('--pm-modal-overscroll', isTooSmall ? 'auto' : 'contain')
    style.touchAction = isCut ? 'pan-y pinch-zoom' : ''
    if (isTooSmall) whenTooSmall?.(above)
  })
  observer.observe(cover)
}
