import { recoverFocus } from '../pieces/recover-focus'
import { scrollToStart } from '../pieces/scroll-to-start'
import type { VisitOf } from '../view/state-params'
import type { States } from '../view/states'
import type { StoreFrontStates } from './navigation'

export interface VisitedPage {
  /** How far the window was scrolled when the shopper left. */
  scrollTop: number
  /** Content of the page, shown at once when the shopper comes back. */
  savedContent?: unknown
}

/** In ms. A page that loads piece by piece may take so long until it is high enough to be scrolled. */
const RESTORE_TIMEOUT = 1000

/**
 * Scroll position and content of the visited pages. The back button restores them; a new page
 * begins at its top. Browsers restore the position, too, but before the page is drawn.
 */
export class VisitedPages {
  /** The visible page. Going back to a page brings back its object. */
  currentPage: VisitedPage = { scrollTop: 0 }
  private readonly visited = new Map<string, VisitedPage>()
  private isGoingBack = false
  private pendingScroll?: { top: number; until: number; isNew: boolean }

  constructor(states: States<StoreFrontStates>) {
    // Registered before the listener of `states`, which changes the page within the same event.
    addEventListener('popstate', () => {
      this.isGoingBack = true
      setTimeout(() => {
        this.isGoingBack = false
      })
    })
    states.onStateChange((to, from) => {
      if (!from) return
      this.currentPage.scrollTop = scrollY
      this.visited.set(keyOf(from), this.currentPage)
      const known = this.isGoingBack ? this.visited.get(keyOf(to)) : undefined
      this.currentPage = known ?? { scrollTop: 0 }
      this.scheduleScroll(this.currentPage.scrollTop, !known)
    })
  }

  scrollToTop() {
    this.scheduleScroll(0, true)
  }

  /** Called after each drawing, because a page is drawn piece by piece. */
  restoreScroll(page: Element) {
    if (!this.pendingScroll) return
    const { top, until, isNew } = this.pendingScroll
    // The breadcrumbs get the focus, so that a screen reader starts there.
    recoverFocus(page.querySelector<HTMLElement>('.breadcrumbs nav'))
    if (top) scrollTo({ top, behavior: 'instant' })
    else if (isNew || page.getBoundingClientRect().top < 0) scrollToStart(page)
    if (scrollY >= top - 1 || Date.now() > until) this.pendingScroll = undefined
  }

  private scheduleScroll(top: number, isNew: boolean) {
    this.pendingScroll = { top, until: Date.now() + RESTORE_TIMEOUT, isNew }
  }
}

/**
 * Without `section_text`, which is in no address: the back button restores only what the address
 * has.
 */
function keyOf({ name, params: { section_text: _, ...params } }: VisitOf<StoreFrontStates>) {
  return JSON.stringify([name, params])
}
