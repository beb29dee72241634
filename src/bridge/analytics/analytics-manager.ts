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
 * Sends events to Google Analytics and to Facebook pixels, for all windows of a page. Only the window that
 * owns analytics creates an instance, which loads the scripts of both services. Each widget can add its
 * store's trackers and pixels; adding one again has no effect.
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
   * Sends events to Google through the phone app's native shell from now on. Trackers that were added
   * before get no more events. The app passes the class, so that merchants' pages don't load its code.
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

  /** Facebook doesn't get the event "addToCart" from here: the method `addToCart` has already sent it. */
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

/**
 * Adds the manager to the global `pellmoraWidget`, where merchants' own code can use it. The manager is
 * created when it is first read.
 */
export function provideAnalytics() {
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
