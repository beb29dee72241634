import type { WidgetLocationData } from '../bridge/widget-calls'

/**
 * Knows which route a widget's page shows. The merchant's page can send the widget's page to another route,
 * for example after a step back. The widget's page reports each route that it has reached, but only later, or
 * never if it is sent on before it arrives.
 */
export class WidgetRoute {
  /** The route that the widget's page shows, or is about to show. */
  current: string
  /**
   * Routes to which steps in the browser's history have sent the widget's page, and which that page hasn't
   * reported yet.
   */
  private pendingSteps: string[] = []
  /**
   * The route to which the merchant's code has sent the widget's page. Forgotten once that page reports any
   * route but its first.
   */
  private merchantRoute?: string

  constructor(
    private readonly start: string,
    private readonly show: (route: string) => void,
  ) {
    this.current = start
  }

  /** Shows a route that the merchant's code has chosen. */
  goTo(route: string) {
    this.merchantRoute = route
    this.pendingSteps = []
    this.show(route)
  }

  /** Shows a route from the browser's history, which needs no new entry. */
  showFromHistory(route: string) {
    this.current = route
    this.pendingSteps.push(route)
    this.show(route)
  }

  /** After the widget's page has loaded again: sends it to the merchant's last route once more. */
  goAgain() {
    if (this.merchantRoute) this.show(this.merchantRoute)
  }

  /**
   * Takes a route that the widget's page reports. Returns whether it replaces the last entry in the browser's
   * history, or nothing if the history has this route already.
   *
   * After two quick steps back, a slow phone reports the first step's route when the address is already at
   * the second's.
   */
  takeReport({ locationObj: { hash }, replacedHash }: WidgetLocationData) {
    // A report without `replacedHash` is a new step of the shopper, and doesn't answer a step in the
    // browser's history.
    const place = replacedHash === undefined ? -1 : this.pendingSteps.indexOf(hash)
    this.pendingSteps.splice(0, place + 1)
    const isAtStart = hash === this.start
    if (!isAtStart) this.merchantRoute = undefined
    if (place >= 0 || hash === this.current) return undefined
    // A frame that was moved loads again at its first address. This leads the shopper back to where she was.
    if (isAtStart && replacedHash === hash && !this.merchantRoute) {
      this.showFromHistory(this.current)
      return undefined
    }
    const replaces = replacedHash === this.current
    this.current = hash
    return { replaces }
  }
}
