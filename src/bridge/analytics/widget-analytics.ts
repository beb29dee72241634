import { inBackground } from '../../tools/in-background'
import type { PublicText, Reportable, ReportedValue } from '../../tools/public-text'
import { isOurOutermostWindow } from '../page/main-window'
import { isPhoneApp } from '../page/phone-app'
import { pellmoraWidget } from '../pellmora-widget'
import { call, callOneWay } from '../remote-function'
import {
  type AnalyticsActionName,
  type AnalyticsParams,
  analyticsCallArguments,
  sendAnalytics,
} from './analytics-action'

declare module '../pellmora-widget' {
  interface SdkGlobal {
    analytics?: typeof widgetAnalytics
  }
}

function report<Name extends AnalyticsActionName>(name: Name, params: AnalyticsParams[Name]) {
  if (!isPhoneApp()) sendAnalytics(name, params)
}

/**
 * Reports a widget's events to Google and Facebook. The phone app ignores these events, because its screens
 * report them with `tracker()`.
 */
export const widgetAnalytics = {
  /** Reports any event, for merchants' own code. Resolves when the merchant's page has received the event. */
  makeCall<Name extends AnalyticsActionName>(
    action_name: Name,
    params: AnalyticsParams[Name],
  ): Promise<unknown> | undefined {
    if (isPhoneApp()) return undefined
    return inBackground(call(...analyticsCallArguments(action_name, params)))
  },

  initFacebook(data: AnalyticsParams['initFacebook']) {
    report('initFacebook', data)
  },

  setUserId(id: string | number) {
    report('setUserId', { id })
  },

  trackView<const Title, const Path>(
    title: Title & Reportable<Title>,
    page: Path & Reportable<Path>,
    host?: string,
  ) {
    report('trackView', { title: title as PublicText, path: page as PublicText, host })
  },

  /** Reports that a shopper views a product's page. */
  productPage(productId: string | number, productName: string) {
    report('productPage', {
      content_ids: [productId],
      content_name: productName,
      content_type: 'product',
    })
  },

  trackEvent<const Label = undefined>(
    category: string,
    action: string,
    label?: Label & Reportable<Label>,
  ) {
    report('trackEvent', { action, category, label: label as ReportedValue })
  },

  trackException<const Text>(description: Text & Reportable<Text>, isFatal = false) {
    report('trackException', { description: description as PublicText, fatal: isFatal })
  },

  trackTiming(name: string, value: number, category?: string, label?: ReportedValue) {
    report('trackTiming', { name, value, category, label })
  },

  /** Sets a custom dimension of Google Analytics. */
  setDimension(id: number, data: string) {
    callOneWay('setDimension', { dimension: id, data }, isOurOutermostWindow())
  },

  /** Tells merchants' own code which page was opened. None of our pages listens to this call. */
  trackLocation(url: string) {
    callOneWay('trackLocation', url)
  },
}

pellmoraWidget.analytics ??= widgetAnalytics
