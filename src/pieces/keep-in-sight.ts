import { isMainWindow } from '../bridge/page/main-window'

/** With less height a pop-up could not show its picture and text beside its buttons. */
const LEAST = 480

const covers = new Set<HTMLElement>()

/**
 * A frame may be as high as its content, and only a part of it on the shopper's screen. What covers
 * such a page keeps to that part: its style sheet knows it by `--pm-above` and `--pm-below`. Where that
 * part is low, it begins at its top, and whoever scrolls on sees the rest.
 */
export function keepInSight(cover: HTMLElement) {
  if (isMainWindow()) return
  covers.add(cover)
  measure(cover)
  addEventListener('resize', measureAll)
}

/**
 * Waits until the shopper's screen has room for a pop-up. A frame as high as its content may still lie
 * below what she sees of the page around it.
 */
export function roomInSight(): Promise<void> {
  if (isMainWindow()) return Promise.resolve()
  return new Promise(resolve => {
    const threshold = Array.from({ length: 101 }, (_, percent) => percent / 100)
    const observer = new IntersectionObserver(
      entries => {
        const { top, height } = entries[entries.length - 1]!.intersectionRect
        // A low window is full of the frame once that has reached its top.
        if (height < LEAST && top < 1) return
        observer.disconnect()
        resolve()
      },
      { threshold },
    )
    observer.observe(document.documentElement)
  })
}

/** Behind the cover the page may still be growing, or turn to a shorter one. */
function measureAll() {
  for (const cover of covers)
    if (cover.isConnected) measure(cover)
    else covers.delete(cover)
}

function measure(cover: HTMLElement) {
  const observer = new IntersectionObserver(([entry]) => {
    observer.disconnect()
    const { top, bottom } = entry!.intersectionRect
    const above = Math.max(0, Math.min(top, innerHeight - LEAST))
    const below = Math.max(0, innerHeight - Math.max(bottom, above + LEAST))
    const isCut = above + below > 1
    const { style } = cover
    style.setProperty('--pm-above', `${above}px`)
    style.setProperty('--pm-below', `${below}px`)
    style.setProperty('--pm-stand', isCut && bottom - above < LEAST ? 'start' : 'center')
    style.setProperty('--pm-overscroll', isCut ? 'auto' : 'contain')
    style.touchAction = isCut ? 'pan-y pinch-zoom' : ''
  })
  observer.observe(cover)
}
