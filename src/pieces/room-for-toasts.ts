import { isMainWindow } from '../bridge/page/main-window'
import { refresh } from '../view/refresh'
import { setToastPlacement } from './toast'

/** What she scrolls: a screen's middle, or the menu's. What lies over the others stands last in the page. */
const SCROLLED = '.pm-content, .side-menu-container'
/** In px, above a toast and below it. */
const AROUND = 8

/** How far down she sees of a frame, which may be higher than her screen. */
let sightEnd = Number.POSITIVE_INFINITY

/**
 * Has toasts stand at the foot of what she scrolls, which ends above them as long as they show. So nothing
 * that she may want to tap lies behind one, and nothing moves away below her finger.
 */
export function makeRoomForToasts() {
  const { style } = document.body
  const observer = new IntersectionObserver(entries => {
    const { isIntersecting, intersectionRect } = entries.at(-1)!
    // A panel may still be on its way in.
    sightEnd = isIntersecting ? intersectionRect.bottom : Number.POSITIVE_INFINITY
    refresh()
  })
  setToastPlacement(toast => {
    if (toast) observer.observe(toast.parentElement!)
    else observer.disconnect()
    const scrolled = [...document.querySelectorAll<HTMLElement>(SCROLLED)].filter(isShown).at(-1)
    if (!toast || !scrolled) return style.removeProperty('--pm-toast-room')
    const foot = endOf(scrolled)
    // Where the phone's keyboard covers the foot, she reads at the top.
    const isAtFoot = foot <= Math.ceil(endOfSight())
    toast.parentElement!.classList.toggle('at-foot', isAtFoot)
    style.setProperty('--pm-toast-foot', `${innerHeight - foot + AROUND}px`)
    style.setProperty('--pm-toast-room', `${isAtFoot ? toast.offsetHeight + 2 * AROUND : 0}px`)
  })
  visualViewport!.addEventListener('resize', refresh)
}

/** A frame learns nothing of the keyboard; there, whoever is in a field is taken to have it before her. */
function endOfSight(): number {
  const mayType = document.activeElement?.matches('input, textarea, iframe')
  if (!isMainWindow() && mayType && matchMedia('(pointer: coarse)').matches) return 0
  const { offsetTop, height } = visualViewport!
  return Math.min(offsetTop + height, sightEnd)
}

const isShown = (element: Element) => element.getClientRects().length > 0

/** Where it ends without a toast, and at rest: it may just be sliding in. */
function endOf(scrolled: HTMLElement): number {
  let end = scrolled.offsetHeight + Number.parseFloat(getComputedStyle(scrolled).marginBottom)
  for (let box: Element | null = scrolled; box instanceof HTMLElement; box = box.offsetParent)
    end += box.offsetTop
  return end
}
