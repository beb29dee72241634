import { pellmoraWidget } from '../pellmora-widget'
import type { AnalyticsActions } from './analytics-action'
import { FacebookAnalytics } from './analytics-facebook'
import { GoogleAnalytics, type GoogleProvider } from './analytics-google'

declare module '../pellmora-widget' {
  interface PellmoraWidget {
    AnalyticsManager?: typeof AnalyticsManager
    analyticsManager?: AnalyticsManager
  }
}

/**
 * Speaks to the analytics services, for all windows of a page: only the window that owns analytics
 * makes one. Both services' scripts load with it, before any tracker or pixel is known. Every part of
 * a page may add its store's: one that is there already counts nothing twice.
 */
export class AnalyticsManager {
  private google: GoogleProvider = new GoogleAnalytics()
  private readonly facebook = new FacebookAnalytics()

  static getInstance(): AnalyticsManager {
    pellmoraWidget.AnalyticsManager ??= AnalyticsManager
    pellmoraWidget.analyticsManager ??= new AnalyticsManager()
    return pellmoraWidget.analyticsManager
  }

  /**
   * From here on Google hears through the native shell. Earlier trackers stay with the page. The phone
   * app brings the way there, so that no merchant's page carries it.
   */
  switchToMobile(Shell: new () => GoogleProvider) {
    if (!(this.google instanceof Shell)) this.google = new Shell()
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

  setUserId(data: AnalyticsActions['setUserId']) {
    this.google.setUserId(data)
  }

  trackTiming(data: AnalyticsActions['trackTiming']) {
    this.google.trackTiming(data)
  }

  trackException(data: AnalyticsActions['trackException']) {
    this.google.trackException(data)
  }

  trackView(data: AnalyticsActions['trackView']) {
    this.google.trackView(data)
    this.facebook.trackView()
  }

  productPage(data: AnalyticsActions['productPage']) {
    this.facebook.productPage(data)
  }

  /** The pixel hears of a filled cart through `addToCart` already. */
  trackEvent(data: AnalyticsActions['trackEvent']) {
    this.google.trackEvent(data)
    if (data.action !== 'addToCart') this.facebook.trackEvent(data)
  }

  addToCart(item: AnalyticsActions['addToCart']) {
    this.google.addToCart(item)
    this.facebook.addToCart(item)
  }

  beginCheckout(items: AnalyticsActions['beginCheckout']) {
    this.google.beginCheckout(items)
    this.facebook.beginCheckout(items)
  }

  purchase(data: AnalyticsActions['purchase']) {
    this.google.purchase(data)
    this.facebook.purchase(data)
  }

  removeFromCart(item: AnalyticsActions['removeFromCart']) {
    this.google.removeFromCart(item)
    this.facebook.removeFromCart(item)
  }
}

/** A merchant's own code, too, finds the page's one on the global; whoever asks first has it made. */
export function provideAnalytics() {
  pellmoraWidget.AnalyticsManager ??= AnalyticsManager
  if ('analyticsManager' in pellmoraWidget) return
  let manager: AnalyticsManager | undefined
  Object.defineProperty(pellmoraWidget, 'analyticsManager', {
    get() {
      manager ??= new AnalyticsManager()
      return manager
    },
    set(given: AnalyticsManager) {
      manager = given
    },
  })
}
