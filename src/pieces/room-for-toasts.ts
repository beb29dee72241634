import { isMainWindow } from '../bridge/page/main-window'
import { refresh } from '../view/refresh'
import { setToastPlacement } from './toast'

/**
 * The selector of the parts of a page that shoppers scroll: a screen's content and the menu. If several show,
 * the last one in the page covers the others.
 */
const SCROLLED_PARTS_SELECTOR = '.pm-content, .side-menu-container'
/** In px: the space above a toast and below it. */
const TOAST_MARGIN = 8

/**
 * In px from the frame's top: the lower edge of the part that the shopper sees. A frame can be higher than the
 * screen.
 */
let visibleFrameBottom = Number.POSITIVE_INFINITY

/**
 * Shows toasts at the bottom of the scrolled content, and makes the content shorter while a toast shows. So a
 * toast never covers anything that the shopper wants to tap, and nothing moves below a finger.
 */
export function makeRoomForToasts() {
  const { style } = document.body
  const observer = new IntersectionObserver(entries => {
    const { isIntersecting, intersectionRect } = entries.at(-1)!
    // While a panel with this frame slides in, none of the frame is visible yet. Until then, all of it counts
    // as visible.
    visibleFrameBottom = isIntersecting ? intersectionRect.bottom : Number.POSITIVE_INFINITY
    refresh()
  })
  setToastPlacement(toast => {
    if (toast) observer.observe(toast.parentElement!)
    else observer.disconnect()
    const scrolled = [...document.querySelectorAll<HTMLElement>(SCROLLED_PARTS_SELECTOR)]
      .filter(isShown)
      .at(-1)
    if (!toast || !scrolled) return style.removeProperty('--pm-toast-room')
    const bottom = getBottomWithoutToast(scrolled)
    // If the bottom is out of view, for example behind the phone's keyboard, the toast shows at the top.
    const isBottomVisible = bottom <= Math.ceil(getVisiblePageBottom())
    toast.parentElement!.classList.toggle('at-foot', isBottomVisible)
    style.setProperty('--pm-toast-foot', `${innerHeight - bottom + TOAST_MARGIN}px`)
    style.setProperty(
      '--pm-toast-room',
      `${isBottomVisible ? toast.offsetHeight + 2 * TOAST_MARGIN : 0}px`,
    )
  })
  visualViewport!.addEventListener('resize', refresh)
}

/**
 * How far down the shopper sees the page, in px. A frame can't find out whether the phone's keyboard is open.
 * So while a field has the focus, this returns 0, as if the keyboard covered the frame.
 */
function getVisiblePageBottom(): number {
  const isFieldFocused = document.activeElement?.matches('input, textarea, iframe')
  if (!isMainWindow() && isFieldFocused && matchMedia('(pointer: coarse)').matches) return 0
  const { offsetTop, height } = visualViewport!
  return Math.min(offsetTop + height, visibleFrameBottom)
}

const isShown = (element: Element) => element.getClientRects().length > 0

/**
 * Where the element ends when no toast shows and no animation runs, in px. The element's current position
 * can't be used, because it may just be sliding in.
 */
function getBottomWithoutToast(scrolled: HTMLElement): number {
  let bottom = scrolled.offsetHeight + Number.parseFloat(getComputedStyle(scrolled).marginBottom)
  for (let box: Element | null = scrolled; box instanceof HTMLElement; box = box.offsetParent)
    bottom += box.offsetTop
  return bottom
}
