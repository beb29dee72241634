import { tracker } from '../../bridge/analytics/analytics-dispatcher'
import { failureCode } from '../../client/failure-text'

/** Reports to the store's analytics that a shopper could not order. `failure` is the backend's refusal or an error. */
export function trackCheckoutProblem(failure: unknown) {
  const code = failureCode(failure)
  tracker().trackException(code)
  tracker().trackEvent('Payment', 'error', code)
}
