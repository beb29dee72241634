import { isMainWindow } from '../bridge/page/main-window'

/** With less height a pop-up could not show its text beside its buttons. */
const LEAST = 320

/**
 * A frame may be as high as its content, and only a part of it on the shopper's screen. What covers
 * such a page keeps to that part: its style sheet knows it by `--pm-above` and `--pm-below`.
 */
export function keepInSight(cover: HTMLElement) {
  if (isMainWindow()) return
  const observer = new IntersectionObserver(([entry]) => {
    observer.disconnect()
    const { top, bottom } = entry!.intersectionRect
    const above = Math.max(0, Math.min(top, innerHeight - LEAST))
    const below = Math.max(0, innerHeight - Math.max(bottom, above + LEAST))
    cover.style.setProperty('--pm-above', `${above}px`)
    cover.style.setProperty('--pm-below', `${below}px`)
  })
  observer.observe(cover)
}
