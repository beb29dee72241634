import { failureText } from '../../../src/client/failure-text'
import { singleFlight } from '../../../src/tools/single-flight'
import { refresh } from '../../../src/view/refresh'

interface Shopping {
  busy: boolean
  /** The last error, in words for the shopper. */
  fault: string
}

/**
 * Turns the work behind a button into a handler. It ignores a second tap during the work, and shows
 * a failure.
 */
export function shoppingStep(shopping: Shopping, work: () => Promise<void>) {
  return singleFlight(async () => {
    shopping.busy = true
    shopping.fault = ''
    try {
      await work()
    } catch (failure) {
      shopping.fault = failureText(failure)
    }
    shopping.busy = false
    refresh()
  })
}
