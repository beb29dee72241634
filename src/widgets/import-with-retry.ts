import { errorLog } from '../bridge/page/log'
import { createFailureNotice } from './load-failure-notice'

/**
 * Loads a part of the shop with `load`, a function that calls `import()`. If that fails twice, a message in
 * the element from `findNoticeParent` lets the shopper try again.
 */
export async function importWithRetry<Part>(
  load: () => Promise<Part>,
  findNoticeParent: () => Element | null,
): Promise<Part> {
  try {
    return await load().catch(load)
  } catch (reason) {
    errorLog('A part of the shop did not come:', reason)
    await new Promise<void>(tryAgain => findNoticeParent()?.append(createFailureNotice(tryAgain)))
    return importWithRetry(load, findNoticeParent)
  }
}
