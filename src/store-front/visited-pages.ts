import { onStep } from '../bridge/page/on-step'
import { pellmoraWidget } from '../bridge/pellmora-widget'
import { recoverFocus } from '../pieces/recover-focus'
import { scrollToStart } from '../pieces/scroll-to-start'
import type { Router } from '../view/router'
import type { HistoryEntryOf } from '../view/state-params'
import type { StoreFrontScreens } from './navigation'

export interface PageHistoryEntry {
  /** How far the window was scrolled when the shopper left. */
  scrollTop: number
  /** Content of the page, shown at once when the shopper comes back. */
  savedContent?: unknown
}

/** How long a page may take to grow to its old scroll position. */
const RESTORE_TIMEOUT_MS = 10_000

/**
 * Keeps the scroll position and the content of visited pages, and restores them after a step back. Browsers
 * restore the scroll position too early, when the page isn't drawn yet.
 */
export class VisitedPages {
  /** The visible page's history entry. After a step back, it has the page's saved content. */
  currentEntry: PageHistoryEntry = { scrollTop: 0 }
  private readonly entriesByKey = new Map<string, PageHistoryEntry>()
  private isGoingBack = false
  /** Where the page must still scroll to. `isNew` is false if the shopper has gone back to this page. */
  private pendingScroll?: { top: number; until: number; isNew: boolean }

  constructor(router: Router<StoreFrontScreens>) {
    // This listener must be added before the router's own `popstate` listener, which opens the earlier page.
    onStep(() => {
      this.isGoingBack = true
      setTimeout(() => {
        this.isGoingBack = false
      })
    })
    for (const type of ['wheel', 'pointerdown', 'keydown'])
      addEventListener(type, () => (this.pendingScroll = undefined), {
        capture: true,
        passive: true,
      })
    router.onStateChange((to, from) => {
      if (from) {
        this.currentEntry.scrollTop = scrollY
        this.entriesByKey.set(toEntryKey(from), this.currentEntry)
      }
      // While the shop loads, the page stays where it is, unless the shopper has followed a link to a product.
      else if (to.name !== 'widget.product') return
      const knownEntry = this.isGoingBack ? this.entriesByKey.get(toEntryKey(to)) : undefined
      this.currentEntry = knownEntry ?? { scrollTop: 0 }
      this.scheduleScroll(this.currentEntry.scrollTop, !knownEntry)
    })
  }

  scrollToTop() {
    this.scheduleScroll(0, true)
  }

  /**
   * Scrolls to where the shopper was, or to the start of a new page. Call this each time the page was drawn,
   * because a page grows while it loads.
   */
  setScrollAndFocus(page: HTMLElement) {
    if (!this.pendingScroll || page.hidden) return
    const { top, until, isNew } = this.pendingScroll
    // The breadcrumbs get the focus, so that a screen reader starts there.
    recoverFocus(page.querySelector<HTMLElement>('.breadcrumbs nav'))
    // If the shop is a part of a merchant's page, that page restores its scroll position itself.
    if (!isNew && pellmoraWidget.pageHistory?.restoreScrollPosition) this.pendingScroll = undefined
    else if (top) scrollTo({ top, behavior: 'instant' })
    else if (isNew || page.getBoundingClientRect().top < 0) scrollToStart(page)
    if (scrollY >= top - 1 || Date.now() > until) this.pendingScroll = undefined
  }

  private scheduleScroll(top: number, isNew: boolean) {
    this.pendingScroll = { top, until: Date.now() + RESTORE_TIMEOUT_MS, isNew }
  }
}

/** `section_text` is left out: it isn't in the URL, so it is missing after a step back. */
function toEntryKey({
  name,
  params: { section_text: _, ...params },
}: HistoryEntryOf<StoreFrontScreens>) {
  return JSON.stringify([name, params])
}
