import { unheard } from '../../tools/unheard'
import { isOutermost } from '../page/main-window'
import { isPhoneApp } from '../page/phone-app'
import { pellmoraWidget } from '../pellmora-widget'
import { call } from '../remote-function'
import { type AnalyticsActionName, type AnalyticsActions, sendAnalytics } from './analytics-action'

declare module '../pellmora-widget' {
  interface PellmoraWidget {
    analytics?: typeof widgetAnalytics
  }
}

/** What the SDK itself and the widgets report. What shoppers do is told through `tracker()`. */
export const widgetAnalytics = {
  /** The phone app tells its views' own story: there this sends nothing. */
  makeCall<Name extends AnalyticsActionName>(
    action_name: Name,
    params: AnalyticsActions[Name],
  ): Promise<unknown> | undefined {
    if (isPhoneApp()) return undefined
    return sendAnalytics(action_name, params)
  },

  initFacebook(data: AnalyticsActions['initFacebook']) {
    this.makeCall('initFacebook', data)
  },

  setUserId(id: string | number) {
    this.makeCall('setUserId', { id })
  },

  trackView(title: string, page: string, host?: string) {
    this.makeCall('trackView', { title, path: page, host })
  },

  productPage(productId: string | number, productName: string) {
    this.makeCall('productPage', {
      content_ids: [productId],
      content_name: productName,
      content_type: 'product',
    })
  },

  trackEvent(category: string, action: string, label?: unknown) {
    this.makeCall('trackEvent', { action, category, label })
  },

  trackException(description: string, isFatal = false) {
    this.makeCall('trackException', { description, fatal: isFatal })
  },

  trackTiming(name: string, value: number, category?: string, label?: unknown) {
    this.makeCall('trackTiming', { name, value, category, label })
  },

  /** Goes to the own window on a merchant's page: the trackers are there. */
  setDimension(id: number, data: string) {
    unheard(call('setDimension', { dimension: id, data }, isOutermost()))
  },

  /** No window of ours takes it: it is for a merchant's own code. */
  trackLocation(url: string) {
    unheard(call('trackLocation', url))
  },
}

pellmoraWidget.analytics ??= widgetAnalytics
