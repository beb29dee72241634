import { errorLog } from '../bridge/page/log'
import { absenceNotice } from './absent-page'

/**
 * Brings a part of ours by its `import()`. A phone's connection may have dropped just this one script: then
 * the shopper can ask for it again, in its place.
 */
export async function bring<Part>(
  load: () => Promise<Part>,
  place: () => Element | null,
): Promise<Part> {
  try {
    return await load().catch(load)
  } catch (reason) {
    errorLog('A part of the shop did not come:', reason)
    await new Promise<void>(tryAgain => place()?.append(absenceNotice(tryAgain)))
    return bring(load, place)
  }
}
