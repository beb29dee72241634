import type { WidgetLocationData } from '../bridge/widget-calls'

/**
 * Knows which route a widget's page shows. The merchant's page can send the widget's page to another route,
 * for example after a step back. The widget's page reports each route that it shows, but a moment later, and
 * not if the next route comes before that.
 */
export class WidgetRoute {
  /** The route that the widget's page shows, or is about to show. */
  current: string
  /**
   * The shopper's last steps back and forward: the routes that the widget's page must show because of these
   * steps, and hasn't reported yet.
   */
  private awaitedRoutes: string[] = []
  /**
   * The last route that the merchant's code has chosen. Undefined again once the widget's page has reported any
   * route but its first.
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
    this.awaitedRoutes = []
    this.show(route)
  }

  /** Shows a route from the browser's history, which needs no new entry. */
  showFromHistory(route: string) {
    this.current = route
    this.awaitedRoutes.push(route)
    this.show(route)
  }

  /** Shows the merchant's last route once more, because the widget's page has loaded again. */
  restoreRoute() {
    if (this.routeFromMerchant) this.show(this.routeFromMerchant)
  }

  /**
   * Handles the widget's report that it shows a route. Returns whether this route replaces the last entry in
   * the browser's history, or nothing if the history has the route already.
   *
   * A report can be late: after two quick steps back, a slow phone reports the first step's route when the
   * address already has the second step's. `pendingSteps` tells such a report from a new place.
   */
  trackReport({ locationObj: { hash }, replacedHash }: WidgetLocationData) {
    // Without `replacedHash`, the shopper has tapped something in the widget. So the report has nothing to do
    // with steps back and forward.
    const stepIndex = replacedHash === undefined ? -1 : this.awaitedRoutes.indexOf(hash)
    this.awaitedRoutes.splice(0, stepIndex + 1)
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
