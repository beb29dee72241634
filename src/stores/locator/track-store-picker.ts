import { widgetAnalytics } from '../../bridge/analytics/widget-analytics'
import type { ReportedValue } from '../../tools/public-text'

/** Reports to analytics what a shopper does on a map of stores, but not where, or with which words. */
export function trackStorePicker(action: string, label?: ReportedValue) {
  widgetAnalytics.trackEvent('StorePicker', action, label)
}
