import { loaderSettings } from '../../tools/loader-settings'
import { addScript } from '../page/document-head'
import type { AnalyticsActions } from './analytics-action'

declare global {
  interface Window {
    dataLayer?: unknown[]
    gtag?: (...command: unknown[]) => void
  }
}

/** Sends events to Google Analytics, from a web page or through the phone app's native shell. */
export interface GoogleProvider {
  /** Starts trackers by their ids, like "UA-12345-6". Adding an id again has no effect. */
  addTrackers(ids?: readonly string[]): void
  setDimension(dimension: number, value: string): void
  setUserId(data: AnalyticsActions['setUserId']): void
  trackView(data: AnalyticsActions['trackView']): void
  trackEvent(data: AnalyticsActions['trackEvent']): void
  trackTiming(data: AnalyticsActions['trackTiming']): void
  trackException(data: AnalyticsActions['trackException']): void
  addToCart(item: AnalyticsActions['addToCart']): void
  beginCheckout(items: AnalyticsActions['beginCheckout']): void
  purchase(data: AnalyticsActions['purchase']): void
  removeFromCart(item: AnalyticsActions['removeFromCart']): void
}

/** Sends events through the page's Google tag. */
export class GoogleAnalytics implements GoogleProvider {
  /** The ids of our trackers. The merchant's page may have others. */
  private readonly trackers: string[] = []
  /** Custom dimensions that wait for the first tracker. */
  private readonly dimensions: [name: string, value: string][] = []

  constructor() {
    if (window.gtag) return
    addScript(loaderSettings.googleTagScript)
    window.dataLayer ??= []
    window.gtag = function () {
      // biome-ignore lint/complexity/noArguments: the tag takes commands only in this form
      window.dataLayer?.push(arguments)
    }
    command('js', new Date())
  }

  addTrackers(ids: readonly string[] = []) {
    for (const id of ids) {
      if (this.trackers.includes(id)) continue
      // The dimensions are set before the tracker starts, because the tracker reports its first view at once.
      this.setDimensions()
      this.trackers.push(id)
      command('config', id, { page_title: document.title, page_path: location.pathname })
    }
  }

  /** Until we have a tracker, the dimension waits: the merchant's own trackers must not get it. */
  setDimension(dimension: number, value: string) {
    this.dimensions.push([`dimension${dimension}`, value])
    if (this.trackers.length) this.setDimensions()
  }

  private setDimensions() {
    for (const dimension of this.dimensions.splice(0)) command('set', ...dimension)
  }

  setUserId({ id }: AnalyticsActions['setUserId']) {
    this.configure({ user_id: id })
  }

  trackView({ title, path, host }: AnalyticsActions['trackView']) {
    this.configure({ page_title: title, page_location: host, page_path: path })
  }

  trackEvent({ action, category, label }: AnalyticsActions['trackEvent']) {
    this.send(action, { event_category: category, event_label: label })
  }

  trackTiming({ name, value, category, label }: AnalyticsActions['trackTiming']) {
    this.send('timing_complete', { name, value, event_category: category, event_label: label })
  }

  trackException({ description, fatal = false }: AnalyticsActions['trackException']) {
    this.send('exception', { description, fatal })
  }

  addToCart(item: AnalyticsActions['addToCart']) {
    this.send('add_to_cart', { items: [item] })
  }

  beginCheckout(items: AnalyticsActions['beginCheckout']) {
    this.send('begin_checkout', { items })
  }

  purchase({ order_id, affiliation, total_amount, tax, items }: AnalyticsActions['purchase']) {
    this.send('purchase', {
      transaction_id: order_id,
      affiliation,
      value: total_amount,
      currency: 'USD',
      tax,
      items,
    })
  }

  /** Unlike all other events, this one also goes to the merchant's own trackers. */
  removeFromCart(item: AnalyticsActions['removeFromCart']) {
    command('event', 'remove_from_cart', { items: [item] })
  }

  private configure(fields: object) {
    for (const id of this.trackers) command('config', id, fields)
  }

  private send(event: string, fields: object) {
    command('event', event, { ...fields, send_to: [...this.trackers] })
  }
}

function command(...words: unknown[]) {
  window.gtag?.(...words)
}
