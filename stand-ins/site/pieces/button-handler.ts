import { failureText } from '../../../src/client/failure-text'
import { joinRepeatedCalls } from '../../../src/tools/join-repeated-calls'
import { redraw } from '../../../src/view/redraw'

interface WorkStatus {
  busy: boolean
  errorText: string
}

/** Returns a click handler that does the work and ignores further clicks until the work is done. */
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
