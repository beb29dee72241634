import type { AnalyticsParams } from './analytics-action'
import type { GoogleAnalyticsProvider } from './analytics-google'

type TextOrNumber = string | number | undefined

/** The native shell's Google Analytics plug-in. */
interface AnalyticsPlugin {
  startTrackerWithId(id: string): void
  addCustomDimension(name: string, value: string): void
  setUserId(id: TextOrNumber): void
  trackView(title: string, path: string): void
  trackEvent(category: TextOrNumber, action: string, label: unknown): void
  trackTiming(category: TextOrNumber, value: number, name: string, label: unknown): void
  trackException(description: string, fatal: boolean): void
  addTransactionItem(
    id: TextOrNumber,
    name: string,
    sku: TextOrNumber,
    category: string,
    price: TextOrNumber,
    quantity: number,
    currency: 'USD',
  ): void
  addTransaction(
    id: TextOrNumber,
    affiliation: TextOrNumber,
    total: TextOrNumber,
    tax: TextOrNumber,
    currency: 'USD',
  ): void
}

declare global {
  interface Window {
    ga?: AnalyticsPlugin
  }
}

/** Sends events to Google Analytics through the phone app's native shell. */
export class GoogleMobileAnalytics implements GoogleAnalyticsProvider {
  private readonly trackerIds: string[] = []
  private readonly plugin = waitForPlugin()

  /**
   * Starts only one tracker, for the first id of the list. The phone app calls this for its own tracker, if it
   * has one, and for the store's.
   */
  addTrackers(ids: readonly string[] = []) {
    const [id] = ids
    if (!id || this.trackerIds.includes(id)) return
    this.trackerIds.push(id)
    this.send(plugin => plugin.startTrackerWithId(id))
  }

  setDimension(dimension: number, value: string) {
    this.sendPerTracker(plugin => plugin.addCustomDimension(`dimension${dimension}`, value))
  }

  setUserId({ id }: AnalyticsParams['setUserId']) {
    this.sendPerTracker(plugin => plugin.setUserId(id))
  }

  trackView({ title, path }: AnalyticsParams['trackView']) {
    this.sendPerTracker(plugin => plugin.trackView(title, path))
  }

  trackEvent({ category, action, label }: AnalyticsParams['trackEvent']) {
    this.send(plugin => plugin.trackEvent(category, action, label))
  }

  trackTiming({ category, value, name, label }: AnalyticsParams['trackTiming']) {
    this.send(plugin => plugin.trackTiming(category, value, name, label))
  }

  trackException({ description, fatal = false }: AnalyticsParams['trackException']) {
    this.send(plugin => plugin.trackException(description, fatal))
  }

  addToCart({ id, name, category, price, quantity }: AnalyticsParams['addToCart']) {
    this.send(plugin => plugin.addTransactionItem(id, name, id, category, price, quantity, 'USD'))
  }

  purchase({ order_id, affiliation, total_amount, tax }: AnalyticsParams['purchase']) {
    this.send(plugin => plugin.addTransaction(order_id, affiliation, total_amount, tax, 'USD'))
  }

  /** The plug-in has no command for these two events. */
  beginCheckout() {}
  removeFromCart() {}

  /**
   * Sends a command as often as there are trackers, because a command can't say for which tracker it is.
   * Don't use this for sales: they would be counted twice.
   */
  private sendPerTracker(command: (plugin: AnalyticsPlugin) => void) {
    for (const _ of this.trackerIds) this.send(command)
  }

  private send(command: (plugin: AnalyticsPlugin) => void) {
    this.plugin.then(command)
  }
}

function waitForPlugin(): Promise<AnalyticsPlugin> {
  return new Promise(resolve => {
    const check = () => (window.ga ? resolve(window.ga) : setTimeout(check, 100))
    check()
  })
}
