import { failureText } from '../../../src/client/failure-text'
import { singleFlight } from '../../../src/tools/single-flight'
import { refresh } from '../../../src/view/refresh'

interface Shopping {
  busy: boolean
  /** What went wrong last, in words for the shopper. */
  fault: string
}

/** One step of a shopper: a double tap takes it once, and what is refused is said. */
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
