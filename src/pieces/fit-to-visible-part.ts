import { isMainWindow } from '../bridge/page/main-window'

/** In px: with less height, a pop-up can't show its text together with its buttons. */
const MIN_POPUP_HEIGHT = 480
/** In px: the least height of a modal. Its middle scrolls, so that its title and its buttons always show. */
const MIN_MODAL_HEIGHT = 280

/** The pop-ups, modals and toasts over this frame. Each gets new styles when the frame's size changes. */
const fittedViews = new Set<HTMLElement>()

/**
 * Keeps a pop-up, a modal or a toast within the part of this frame that the shopper sees. A frame can be as
 * high as its whole content, and most of it is then outside the screen.
 *
 * If a pop-up doesn't fit into the visible part, the merchant's page scrolls to show more of the frame. It
 * doesn't scroll while the shopper uses something outside this frame.
 */
export function fitToVisiblePart(view: HTMLElement) {
  if (isMainWindow()) return
  fittedViews.add(view)
  updateViewStyles(view, above => {
    if (!document.hasFocus()) return
    scrollOuterPage(above)
    updateViewStyles(view)
  })
  addEventListener('resize', fitAllViews)
}

/** Waits until the shopper sees an element, for example after they have scrolled to our frame. */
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
 * Scrolls the merchant's page until a pop-up, `top` px below this frame's top, fits into the visible part. The
 * browser can't scroll to the pop-up itself, which has a fixed position. So it scrolls to a marker there.
 */
function scrollOuterPage(top: number) {
  const marker = document.createElement('div')
  marker.style.cssText = `position: absolute; top: ${scrollY + top}px; height: ${MIN_POPUP_HEIGHT}px`
  document.body.append(marker)
  marker.scrollIntoView({ block: 'nearest', behavior: 'instant' })
  marker.remove()
}

function fitAllViews() {
  for (const view of fittedViews)
    if (view.isConnected) updateViewStyles(view)
    else fittedViews.delete(view)
}

/**
 * Measures which part of a view is visible, and sets the CSS properties that keep the view's content there. If
 * the visible part is too small for a pop-up, calls `whenTooSmall` with the height of the hidden part above it,
 * in px.
 */
function updateViewStyles(view: HTMLElement, whenTooSmall?: (above: number) => void) {
  const observer = new IntersectionObserver(([entry]) => {
    observer.disconnect()
    // Of a view that has just been removed, the browser reports that nothing is visible.
    if (!view.isConnected) return
    const { top, bottom } = entry!.intersectionRect
    const above = Math.max(0, Math.min(top, innerHeight - MIN_POPUP_HEIGHT))
    const below = Math.max(0, innerHeight - Math.max(bottom, above + MIN_POPUP_HEIGHT))
    // A pop-up that doesn't fit extends below the visible part. A modal is made lower instead, so that its
    // buttons stay in view.
    const belowModal = Math.max(0, innerHeight - Math.max(bottom, above + MIN_MODAL_HEIGHT))
    const isCut = above + below > 1
    const isTooSmall = isCut && bottom - above < MIN_POPUP_HEIGHT
    const { style } = view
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
  observer.observe(view)
}
