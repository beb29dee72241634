import type { WidgetLocationData } from '../bridge/widget-calls'

/**
 * Knows which route the page in a widget's frame shows. That page reports each new route a moment later: by
 * then the shopper may already have stepped back in the browser's history.
 */
export class RouteTracker {
  /** The last route that the page in the frame has reported, or must show after a step back or forward. */
  current: string
  /** Routes of steps back or forward that the page in the frame hasn't reported yet. */
  private unreportedRoutes: string[] = []
  /**
   * The route that the merchant's code has chosen, until the page in the frame shows it. If that page loads
   * again before that, it gets the route once more.
   */
  private routeFromMerchant?: string

  constructor(
    private readonly startRoute: string,
    private readonly show: (route: string) => void,
  ) {
    this.current = startRoute
  }

  /** Shows a route that the merchant's code has chosen. */
  goTo(route: string) {
    this.routeFromMerchant = route
    this.unreportedRoutes = []
    this.show(route)
  }

  /** Shows the route of a history entry to which the shopper has gone back or forward. */
  showFromHistory(route: string) {
    this.current = route
    this.unreportedRoutes.push(route)
    this.show(route)
  }

  repeatMerchantRoute() {
    if (this.routeFromMerchant) this.show(this.routeFromMerchant)
  }

  /**
   * Handles the report that the page in the frame shows another route. Returns nothing if the browser's
   * history already has this route. Otherwise, `replaces` says whether the route replaces the current history
   * entry, or gets a new one.
   */
  handleRouteReport({ locationObj: { hash }, replacedHash }: WidgetLocationData) {
    // The report after a tap in the widget has no `replacedHash`. Any other report may be the late report of
    // a step back, whose history entry exists already.
    const stepIndex = replacedHash === undefined ? -1 : this.unreportedRoutes.indexOf(hash)
    this.unreportedRoutes.splice(0, stepIndex + 1)
    const isAtStart = hash === this.startRoute
    if (!isAtStart) this.routeFromMerchant = undefined
    if (stepIndex >= 0 || hash === this.current) return undefined
    // When a script moves the frame in the merchant's page, the frame loads its first URL again. Then the
    // shopper's last screen has to be shown again.
    if (isAtStart && replacedHash === hash && !this.routeFromMerchant) {
      this.showFromHistory(this.current)
      return undefined
    }
    const replaces = replacedHash === this.current
    this.current = hash
    return { replaces }
  }
}
