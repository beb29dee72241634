import { tracker } from '../../bridge/analytics/analytics-dispatcher'

/** Tells the store's statistics why somebody could not order. */
export function trackCheckoutProblem(reason: string) {
  tracker().trackException(reason)
  tracker().trackEvent('Payment', 'error', reason)
}
