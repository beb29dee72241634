/** So long, in ms, a slow phone may take to show a place. */
const SLOWEST = 2000

/**
 * Places that the browser's history had a widget's page go to. Of two steps back at once, the first
 * one's place comes up when the shopper is further already: that is no new step of hers.
 */
export class RoutesAhead {
  private routes: { route: string; until: number }[] = []

  add(route: string) {
    this.routes.push({ route, until: Date.now() + SLOWEST })
  }

  /** Whether the page, which shows this route now, was on its way there. */
  reached(route: string): boolean {
    this.routes = this.routes.filter(({ until }) => Date.now() < until)
    const place = this.routes.findIndex(ahead => ahead.route === route)
    this.routes.splice(0, place + 1)
    return place >= 0
  }
}
