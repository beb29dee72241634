import { widgetAnalytics } from '../../bridge/analytics/widget-analytics'

/** Reports to analytics what a shopper does on a map of stores. */
export function trackStorePicker(action: string, label: unknown) {
  const text = typeof label === 'object' ? JSON.stringify(label) : label
  widgetAnalytics.trackEvent('StorePicker', action, text)
}
