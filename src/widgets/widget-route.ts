import type { WidgetLocationData } from '../bridge/widget-calls'

/**
 * The route of a widget's page, as the merchant's page knows it. The merchant's code and the browser's
 * history lead the widget's page to other routes. That page reports each of them later, or never, if it is
 * led elsewhere first.
 */
export class WidgetRoute {
  /** The route that the widget's page shows, or is about to show. */
  current: string
  /**
   * Routes to which the browser's history has led the widget's page, and which that page hasn't reported yet.
   */
  private unreported: string[] = []
  /**
   * The route to which the merchant's code has led the widget's page, until that page reports another one
   * than its first.
   */
  private sentTo?: string

  constructor(
    private readonly start: string,
    private readonly show: (route: string) => void,
  ) {
    this.current = start
  }

  send(route: string) {
    this.sentTo = route
    this.unreported = []
    this.show(route)
  }

  /** Shows a route from the browser's history, which needs no new entry. */
  showFromHistory(route: string) {
    this.current = route
    this.unreported.push(route)
    this.show(route)
  }

  /** Leads the widget's page to its last route again, after it has loaded again. */
  resend() {
    if (this.sentTo) this.show(this.sentTo)
  }

  /**
   * Takes a route that the widget's page reports. Returns whether it replaces the last entry in the browser's
   * history, or nothing if the history has this route already.
   *
   * After two quick steps back, a slow phone reports the first step's route when the address is already at
   * the second's.
   */
  updateFromPage({ locationObj: { hash }, replacedHash }: WidgetLocationData) {
    // A report without `replacedHash` is a new step of the shopper, and doesn't answer a step in the
    // browser's history.
    const place = replacedHash === undefined ? -1 : this.unreported.indexOf(hash)
    this.unreported.splice(0, place + 1)
    const isAtStart = hash === this.start
    if (!isAtStart) this.sentTo = undefined
    if (place >= 0 || hash === this.current) return undefined
    // A frame that was moved loads again at its first address. The shopper goes on where she was.
    if (isAtStart && replacedHash === hash && !this.sentTo) {
      this.showFromHistory(this.current)
      return undefined
    }
    const replaces = replacedHash === this.current
    this.current = hash
    return { replaces }
  }
}
