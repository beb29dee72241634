import { pellmoraWidget } from '../pellmora-widget'
import type { AnalyticsParams } from './analytics-action'
import type { FacebookAnalytics } from './analytics-facebook'
import type { GoogleAnalyticsProvider } from './analytics-google'
import { lateProvider } from './late-provider'
import { ensureGoogleTag, ensurePixel } from './page-trackers'

declare module '../pellmora-widget' {
  interface SdkGlobal {
    AnalyticsManager?: typeof AnalyticsManager
    analyticsManager?: AnalyticsManager
  }
}

/**
 * Sends the events of a merchant's page and all of its frames to Google Analytics and Facebook. Only the page
 * itself creates an instance, because each instance loads the scripts of both companies.
 *
 * The methods are named after the events: `purchase` buys nothing, but reports a placed order.
 */
export class AnalyticsManager {
  private google = lateProvider<GoogleAnalyticsProvider>(
    async () => (await import('./web-analytics')).GoogleAnalytics,
  )
  private readonly facebook = lateProvider<FacebookAnalytics>(
    async () => (await import('./web-analytics')).FacebookAnalytics,
  )
  private usesShell = false

  constructor() {
    ensureGoogleTag()
    ensurePixel()
  }

  static getInstance(): AnalyticsManager {
    pellmoraWidget.AnalyticsManager ??= AnalyticsManager
    pellmoraWidget.analyticsManager ??= new AnalyticsManager()
    return pellmoraWidget.analyticsManager
  }

  /** From now on, sends events to Google through the phone app's native shell. Add trackers after this call. */
  switchToMobile() {
    if (this.usesShell) return
    this.usesShell = true
    this.google = lateProvider<GoogleAnalyticsProvider>(
      async () => (await import('./analytics-google-mobile')).GoogleMobileAnalytics,
    )
  }

  addGoogleTrackers(trackerIds?: readonly string[]) {
    this.google.addTrackers(trackerIds)
  }

  addFacebookPixel(pixelId: string, appId?: string) {
    this.facebook.addPixel(pixelId, appId)
  }

  setDimension({ dimension, data }: { dimension: number; data: string }) {
    this.google.setDimension(dimension, data)
  }

  setUserId(data: AnalyticsParams['setUserId']) {
    this.google.setUserId(data)
  }

  trackTiming(data: AnalyticsParams['trackTiming']) {
    this.google.trackTiming(data)
  }

  trackException(data: AnalyticsParams['trackException']) {
    this.google.trackException(data)
  }

  trackView(data: AnalyticsParams['trackView']) {
    this.google.trackView(data)
    this.facebook.trackView()
  }

  productPage(data: AnalyticsParams['productPage']) {
    this.facebook.productPage(data)
  }

  /** Facebook doesn't get the event "addToCart" from here: the method `addToCart` sends it. */
  trackEvent(data: AnalyticsParams['trackEvent']) {
    this.google.trackEvent(data)
    if (data.action !== 'addToCart') this.facebook.trackEvent(data)
  }

  addToCart(item: AnalyticsParams['addToCart']) {
    this.google.addToCart(item)
    this.facebook.addToCart(item)
  }

  beginCheckout(items: AnalyticsParams['beginCheckout']) {
    this.google.beginCheckout(items)
    this.facebook.beginCheckout(items)
  }

  purchase(data: AnalyticsParams['purchase']) {
    this.google.purchase(data)
    this.facebook.purchase(data)
  }

  removeFromCart(item: AnalyticsParams['removeFromCart']) {
    this.google.removeFromCart(item)
    this.facebook.removeFromCart(item)
  }
}

/**
 * Lets merchants' own code use the manager as `pellmoraWidget.analyticsManager`. The manager is created only
 * when it is first read, because it loads other companies' scripts.
 */
export function addAnalyticsToGlobal() {
  pellmoraWidget.AnalyticsManager ??= AnalyticsManager
  if ('analyticsManager' in pellmoraWidget) return
  let manager: AnalyticsManager | undefined
  Object.defineProperty(pellmoraWidget, 'analyticsManager', {
    get() {
      manager ??= new AnalyticsManager()
      return manager
    },
    set(replacement: AnalyticsManager) {
      manager = replacement
    },
  })
}
