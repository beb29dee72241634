import { errorLog } from '../bridge/page/log'
import { createFailureNotice } from './load-failure-notice'

/**
 * Loads a script on a merchant's page when it is needed: `load` is a function with an `import()`. If that fails
 * twice, a message in `place` lets the shopper try again, because a phone's connection may have dropped only
 * this script.
 */
export async function importWithRetry<Part>(
  load: () => Promise<Part>,
  place: () => Element | null,
): Promise<Part> {
  try {
    return await load().catch(load)
  } catch (reason) {
    errorLog('A part of the shop did not come:', reason)
    await new Promise<void>(tryAgain => place()?.append(createFailureNotice(tryAgain)))
    return importWithRetry(load, place)
  }
}
