/** Keeps a list's scroll position, and restores it when the list appears again. */
export class ScrollMemory {
  private isVisible = false
  /** Notices when the list appears or disappears: a hidden list has no height. */
  private readonly resizeObserver = new ResizeObserver(([entry]) => {
    const isVisible = entry!.contentRect.height > 0
    if (isVisible && !this.isVisible) {
      this.restore()
      if (this.hasBeenVisible) this.onReappear?.()
      this.hasBeenVisible = true
    }
    this.isVisible = isVisible
  })
  private hasBeenVisible = false

  constructor(
    private readonly element: Element,
    /** Returns the object whose `scrollTop` keeps the position. */
    private readonly getPositionRecord: () => { scrollTop: number } | undefined,
    private readonly onReappear?: () => void,
  ) {
    this.resizeObserver.observe(element)
    document.addEventListener('scroll', this.savePosition, { capture: true, passive: true })
  }

  /** Scrolls to the stored position. A list without a stored position is new, and begins at its top. */
  restore() {
    const top = this.getPositionRecord()?.scrollTop
    if (top) findScroller(this.element).scrollTo({ top, behavior: 'instant' })
    else if (this.element.getBoundingClientRect().top < 0) scrollToStoreFrontTop(this.element)
  }

  stop() {
    this.resizeObserver.disconnect()
    document.removeEventListener('scroll', this.savePosition, { capture: true })
  }

  private readonly savePosition = () => {
    const position = this.getPositionRecord()
    if (position && this.isVisible) position.scrollTop = findScroller(this.element).scrollTop
  }
}

/** Scrolls to the top of the store front, which may begin anywhere on a merchant's page. */
function scrollToStoreFrontTop(element: Element) {
  const page = document.getElementById('pm-store-front') ?? element
  page.scrollIntoView({ behavior: 'instant' })
}

/** The element that scrolls when the shopper scrolls the list. */
function findScroller(element: Element): Element {
  let outer = element.parentElement
  while (outer && outer !== document.body) {
    if (/auto|scroll/.test(getComputedStyle(outer).overflowY)) return outer
    outer = outer.parentElement
  }
  return document.scrollingElement ?? document.documentElement
}
