import { isMainWindow } from '../bridge/page/main-window'
import { redraw } from '../view/redraw'
import { setToastPlacer } from './toast'

/**
 * The selector of the parts of a page that shoppers scroll: a screen's content and the menu. If several show,
 * the last one in the page covers the others.
 */
const SCROLLED_PARTS_SELECTOR = '.pm-content, .side-menu-container'
/** In px: the space above a toast and below it. */
const TOAST_MARGIN = 8

/**
 * In px: how far down our page is in view. On a merchant's site, our page is in a frame, which can extend below
 * the screen.
 */
let visibleFrameBottom = Number.POSITIVE_INFINITY

/**
 * From now on, toasts show at the bottom of the page, if that is in view. The scrolled content then gets
 * shorter, so that the toast covers nothing that the shopper wants to tap.
 */
export function placeToastsBelowContent() {
  const { style } = document.body
  const observer = new IntersectionObserver(entries => {
    const { isIntersecting, intersectionRect } = entries.at(-1)!
    // While this frame slides into the merchant's page, none of it is visible yet. A toast is then placed as if
    // the whole frame were visible.
    visibleFrameBottom = isIntersecting ? intersectionRect.bottom : Number.POSITIVE_INFINITY
    redraw()
  })
  setToastPlacer(toast => {
    if (toast) observer.observe(toast.parentElement!)
    else observer.disconnect()
    const scrolled = [...document.querySelectorAll<HTMLElement>(SCROLLED_PARTS_SELECTOR)]
      .filter(isShown)
      .at(-1)
    if (!toast || !scrolled) return style.removeProperty('--pm-toast-room')
    const bottom = getContentBottom(scrolled)
    // If the bottom is out of view, for example behind the phone's keyboard, the toast shows at the top.
    const isBottomVisible = bottom <= Math.ceil(getVisiblePageBottom())
    toast.parentElement!.classList.toggle('at-foot', isBottomVisible)
    style.setProperty('--pm-toast-foot', `${innerHeight - bottom + TOAST_MARGIN}px`)
    style.setProperty(
      '--pm-toast-room',
      `${isBottomVisible ? toast.offsetHeight + 2 * TOAST_MARGIN : 0}px`,
    )
  })
  visualViewport!.addEventListener('resize', redraw)
}

/**
 * In px: how far down the shopper sees our page. A frame can't find out whether the phone's keyboard is open.
 * So while a field has the focus, this returns 0, and toasts show at the top.
 */
function getVisiblePageBottom(): number {
  const isFieldFocused = document.activeElement?.matches('input, textarea, iframe')
  if (!isMainWindow() && isFieldFocused && matchMedia('(pointer: coarse)').matches) return 0
  const { offsetTop, height } = visualViewport!
  return Math.min(offsetTop + height, visibleFrameBottom)
}

const isShown = (element: Element) => element.getClientRects().length > 0

/**
 * In px: the bottom of the scrolled part, including its margin, where a toast has room. This isn't read from
 * the element's current position, because the element may just be sliding in.
 */
function getContentBottom(scrolled: HTMLElement): number {
  let bottom = scrolled.offsetHeight + Number.parseFloat(getComputedStyle(scrolled).marginBottom)
  for (let box: Element | null = scrolled; box instanceof HTMLElement; box = box.offsetParent)
    bottom += box.offsetTop
  return bottom
}
