import { failureText } from '../../../src/client/failure-text'
import { joinRepeatedCalls } from '../../../src/tools/join-repeated-calls'
import { redraw } from '../../../src/view/redraw'

interface WorkStatus {
  busy: boolean
  /** The text of the last error, for the shopper. */
  errorText: string
}

/**
 * Returns a button's click handler. It does the work, and shows an error on the page. Further taps during
 * the work have no effect.
 */
export function createButtonHandler(status: WorkStatus, work: () => Promise<void>) {
  return joinRepeatedCalls(async () => {
    status.busy = true
    status.errorText = ''
    try {
      await work()
    } catch (failure) {
      status.errorText = failureText(failure)
    }
    status.busy = false
    redraw()
  })
}
