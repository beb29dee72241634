import { tracker } from '../../bridge/analytics/analytics-dispatcher'

/** Reports to the store's analytics why a shopper could not order. */
export function trackCheckoutProblem(reason: string) {
  tracker().trackException(reason)
  tracker().trackEvent('Payment', 'error', reason)
}
