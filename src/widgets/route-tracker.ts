import type { WidgetLocationData } from '../bridge/widget-calls'

/**
 * Knows which route a widget's page shows. That page reports each new route a moment later: by then the
 * shopper may already have stepped back in the browser's history.
 */
export class RouteTracker {
  /** The route that the widget's page shows, or is about to show. */
  current: string
  /** The routes of history entries that the widget's page was told to show, and hasn't reported yet. */
  private unreportedRoutes: string[] = []
  /**
   * The last route that the merchant's code has chosen, until the widget's page has reported that it shows it.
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

  /** Shows the merchant's last route once more, because the widget's page has loaded again. */
  repeatMerchantRoute() {
    if (this.routeFromMerchant) this.show(this.routeFromMerchant)
  }

  /**
   * Handles the report of the widget's page that it shows a route. Returns nothing if the browser's history
   * already has this route. Otherwise, `replaces` says whether the route replaces the last history entry.
   */
  handleRouteReport({ locationObj: { hash }, replacedHash }: WidgetLocationData) {
    // `replacedHash` is missing if the shopper has tapped something in the widget. Otherwise this may be the
    // late report of a step back, whose history entry exists already.
    const stepIndex = replacedHash === undefined ? -1 : this.unreportedRoutes.indexOf(hash)
    this.unreportedRoutes.splice(0, stepIndex + 1)
    const isAtStart = hash === this.startRoute
    if (!isAtStart) this.routeFromMerchant = undefined
    if (stepIndex >= 0 || hash === this.current) return undefined
    // If a script has moved the frame in the merchant's page, the frame has loaded again at its first address.
    // The shopper gets back to where they were.
    if (isAtStart && replacedHash === hash && !this.routeFromMerchant) {
      this.showFromHistory(this.current)
      return undefined
    }
    const replaces = replacedHash === this.current
    this.current = hash
    return { replaces }
  }
}
