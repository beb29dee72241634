import { recoverFocus } from '../pieces/recover-focus'
import { scrollToStart } from '../pieces/scroll-to-start'
import type { VisitOf } from '../view/state-params'
import type { States } from '../view/states'
import type { StoreFrontStates } from './navigation'

export interface VisitedPage {
  /** How far the window was scrolled when the shopper left. */
  scrollTop: number
  /** What the page has shown, to begin with when she comes back. */
  savedContent?: unknown
}

/** Pages come up piece by piece: so long, in ms, one may take to be as high as it was. */
const GROWING = 1000

/**
 * Where shoppers were on each page. Who goes back finds the same shelf; a new page begins at its top.
 * Browsers try that, too, but before the page is drawn.
 */
export class VisitedPages {
  /** The page that shows: the same one again for who comes back to it. */
  currentPage: VisitedPage = { scrollTop: 0 }
  private readonly left = new Map<string, VisitedPage>()
  private isReturning = false
  private next?: { top: number; until: number; isNew: boolean }

  constructor(states: States<StoreFrontStates>) {
    // Heard before the states hear it, which change within this very event.
    addEventListener('popstate', () => {
      this.isReturning = true
      setTimeout(() => {
        this.isReturning = false
      })
    })
    states.onStateChange((to, from) => {
      if (!from) return
      this.currentPage.scrollTop = scrollY
      this.left.set(keyOf(from), this.currentPage)
      const known = this.isReturning ? this.left.get(keyOf(to)) : undefined
      this.currentPage = known ?? { scrollTop: 0 }
      this.goTo(this.currentPage.scrollTop, !known)
    })
  }

  scrollToTop() {
    this.goTo(0, true)
  }

  /** The page is drawn, or a part of it. */
  restoreScroll(page: Element) {
    if (!this.next) return
    const { top, until, isNew } = this.next
    // Whoever hears the page is told where it has led her, and goes on from there.
    recoverFocus(page.querySelector<HTMLElement>('.breadcrumbs nav'))
    if (top) scrollTo({ top, behavior: 'instant' })
    else if (isNew || page.getBoundingClientRect().top < 0) scrollToStart(page)
    if (scrollY >= top - 1 || Date.now() > until) this.next = undefined
  }

  private goTo(top: number, isNew: boolean) {
    this.next = { top, until: Date.now() + GROWING, isNew }
  }
}

/** Who comes back by the page's address brings only what stands in it. */
function keyOf({ name, params: { section_text: _, ...params } }: VisitOf<StoreFrontStates>) {
  return JSON.stringify([name, params])
}
