import { reportedUrl } from '../../tools/reported-url'
import type { AnalyticsParams } from './analytics-action'

/**
 * Sends events to Google Analytics, from a web page or through the phone app's native shell. Some methods are
 * named after the event that they report: `addToCart` changes no cart.
 */
export interface GoogleAnalyticsProvider {
  /** Starts trackers by their ids, like "UA-12345-6". Adding an id again has no effect. */
  addTrackers(ids?: readonly string[]): void
  setDimension(dimension: number, value: string): void
  setUserId(data: AnalyticsParams['setUserId']): void
  trackView(data: AnalyticsParams['trackView']): void
  trackEvent(data: AnalyticsParams['trackEvent']): void
  trackTiming(data: AnalyticsParams['trackTiming']): void
  trackException(data: AnalyticsParams['trackException']): void
  addToCart(item: AnalyticsParams['addToCart']): void
  beginCheckout(items: AnalyticsParams['beginCheckout']): void
  purchase(data: AnalyticsParams['purchase']): void
  removeFromCart(item: AnalyticsParams['removeFromCart']): void
}

/** Sends events through the page's Google tag. */
export class GoogleAnalytics implements GoogleAnalyticsProvider {
  /** The ids of our own trackers, without those of the merchant's page. */
  private readonly trackerIds: string[] = []
  private readonly unsentDimensions: [name: string, value: string][] = []
  /** The fields of the page that the shopper sees. */
  private view = describeView(document.title, location.pathname)

  addTrackers(ids: readonly string[] = []) {
    for (const id of ids) {
      if (this.trackerIds.includes(id)) continue
      // A tracker reports its first view as soon as it starts, and this view needs the dimensions.
      this.sendDimensions()
      this.trackerIds.push(id)
      sendCommand('config', id, this.view)
    }
  }

  /** Waits for a tracker of ours. Without one, the value would only get into the merchant's own reports. */
  setDimension(dimension: number, value: string) {
    this.unsentDimensions.push([`dimension${dimension}`, value])
    if (this.trackerIds.length) this.sendDimensions()
  }

  private sendDimensions() {
    for (const dimension of this.unsentDimensions.splice(0)) sendCommand('set', ...dimension)
  }

  setUserId({ id }: AnalyticsParams['setUserId']) {
    this.configure({ user_id: id })
  }

  trackView({ title, path, host }: AnalyticsParams['trackView']) {
    this.view = describeView(title, path, host)
    this.configure()
  }

  trackEvent({ action, category, label }: AnalyticsParams['trackEvent']) {
    this.send(action, { event_category: category, event_label: label })
  }

  trackTiming({ name, value, category, label }: AnalyticsParams['trackTiming']) {
    this.send('timing_complete', { name, value, event_category: category, event_label: label })
  }

  trackException({ description, fatal = false }: AnalyticsParams['trackException']) {
    this.send('exception', { description, fatal })
  }

  addToCart(item: AnalyticsParams['addToCart']) {
    this.send('add_to_cart', { items: [item] })
  }

  beginCheckout(items: AnalyticsParams['beginCheckout']) {
    this.send('begin_checkout', { items })
  }

  purchase({ order_id, affiliation, total_amount, tax, items }: AnalyticsParams['purchase']) {
    this.send('purchase', {
      transaction_id: order_id,
      affiliation,
      value: total_amount,
      currency: 'USD',
      tax,
      items,
    })
  }

  /** Unlike our other events, this event also goes to the merchant's own trackers: it has no `send_to`. */
  removeFromCart(item: AnalyticsParams['removeFromCart']) {
    sendCommand('event', 'remove_from_cart', { items: [item] })
  }

  private configure(fields?: object) {
    for (const id of this.trackerIds) sendCommand('config', id, { ...this.view, ...fields })
  }

  private send(event: string, fields: object) {
    sendCommand('event', event, { ...fields, send_to: [...this.trackerIds] })
  }
}

/**
 * The tag would report the title and URL of the merchant's page in place of a missing field, and these can hold
 * what the shopper has searched.
 */
function describeView(
  page_title: string,
  page_path: string,
  page_location: string = reportedUrl(location.href),
) {
  return { page_title, page_path, page_location, page_referrer: reportedUrl(document.referrer) }
}

function sendCommand(...words: unknown[]) {
  window.gtag?.(...words)
}
