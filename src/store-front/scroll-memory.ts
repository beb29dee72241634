/**
 * Leaves a list where the shopper was: notes how far the page around it is scrolled while it shows,
 * and scrolls there whenever it comes up again, be it drawn anew or only hidden in between.
 */
export class ScrollMemory {
  private shows = false
  private readonly sizes = new ResizeObserver(([entry]) => {
    const shows = entry!.contentRect.height > 0
    if (shows && !this.shows) {
      this.restore()
      if (this.wasLeft) this.onReturn?.()
      this.wasLeft = true
    }
    this.shows = shows
  })
  private wasLeft = false

  constructor(
    private readonly element: Element,
    private readonly list: () => { place: number } | undefined,
    private readonly onReturn?: () => void,
  ) {
    this.sizes.observe(element)
    document.addEventListener('scroll', this.note, { capture: true, passive: true })
  }

  /** A new list begins at its top, wherever the one before it had been left. */
  restore() {
    const place = this.list()?.place
    if (place) scrollerAround(this.element).scrollTo({ top: place, behavior: 'instant' })
    else if (this.element.getBoundingClientRect().top < 0) showStart(this.element)
  }

  stop() {
    this.sizes.disconnect()
    document.removeEventListener('scroll', this.note, { capture: true })
  }

  private readonly note = () => {
    const list = this.list()
    if (list && this.shows) list.place = scrollerAround(this.element).scrollTop
  }
}

/** The store front may stand anywhere in a merchant's page, or fill a frame as high as itself. */
function showStart(element: Element) {
  const page = document.getElementById('pm-store-front') ?? element
  page.scrollIntoView({ behavior: 'instant' })
}

function scrollerAround(element: Element): Element {
  let outer = element.parentElement
  while (outer && outer !== document.body) {
    if (/auto|scroll/.test(getComputedStyle(outer).overflowY)) return outer
    outer = outer.parentElement
  }
  return document.scrollingElement ?? document.documentElement
}
