import type { WidgetLocationData } from '../bridge/widget-calls'

/**
 * Where a widget's page is, as the merchant's page around it knows it. That leads it to other places, by
 * itself or by the browser's history, and hears of each later, or never.
 */
export class WidgetRoute {
  /** What the widget's page shows, or is on its way to. */
  current: string
  /** Where the browser's history had it go, as long as it has not shown it. */
  private ahead: string[] = []
  /** Where the merchant's page had it go, until it says that it is elsewhere. */
  private sentTo?: string

  constructor(
    private readonly start: string,
    private readonly lead: (route: string) => void,
  ) {
    this.current = start
  }

  send(route: string) {
    this.sentTo = route
    this.ahead = []
    this.lead(route)
  }

  /** Follows the browser's history, without a step of its own. */
  showFromHistory(route: string) {
    this.current = route
    this.ahead.push(route)
    this.lead(route)
  }

  /** The widget's page has started anew, and knows nothing of where it was sent. */
  resend() {
    if (this.sentTo) this.lead(this.sentTo)
  }

  /**
   * The widget's page says where it is. Answers whether that takes the last place's entry in the
   * browser's history, and nothing where the history has the place already: of two steps back at once, a
   * slow phone shows the first one's place when the address is further.
   */
  updateFromPage({ locationObj: { hash }, replacedHash }: WidgetLocationData) {
    // Her own new steps replace nothing.
    const place = replacedHash === undefined ? -1 : this.ahead.indexOf(hash)
    this.ahead.splice(0, place + 1)
    const isAtStart = hash === this.start
    if (!isAtStart) this.sentTo = undefined
    if (place >= 0 || hash === this.current) return undefined
    // Moved in the page, a frame starts anew at its first address. The shopper goes on where she was.
    if (isAtStart && replacedHash === hash && !this.sentTo) {
      this.showFromHistory(this.current)
      return undefined
    }
    const replaces = replacedHash === this.current
    this.current = hash
    return { replaces }
  }
}
