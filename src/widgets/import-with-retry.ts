import { errorLog } from '../bridge/page/log'
import { loadFailureNotice } from './load-failure-notice'

/**
 * Brings a part of ours by its `import()`. A phone's connection may have dropped just this one script: then
 * the shopper can ask for it again, in its place.
 */
export async function importWithRetry<Part>(
  load: () => Promise<Part>,
  place: () => Element | null,
): Promise<Part> {
  try {
    return await load().catch(load)
  } catch (reason) {
    errorLog('A part of the shop did not come:', reason)
    await new Promise<void>(tryAgain => place()?.append(loadFailureNotice(tryAgain)))
    return importWithRetry(load, place)
  }
}
