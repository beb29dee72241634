import { pellmoraWidget } from '../bridge/pellmora-widget'
import type { LatLng } from '../bridge/remote-functions'
import { messages } from '../common/message-service'
import { redrawAfterAnswer } from '../outside/with-redraw'

/** The message if the shopper's position isn't known. Only for screens that also have an address search. */
export const NOT_LOCATED =
  'Your device does not tell where you are. Please allow it to, or search for an address.'

/** Returns the shopper's position. Without one, shows an error message and returns undefined. */
export async function locateShopper(): Promise<LatLng | undefined> {
  try {
    return await redrawAfterAnswer(pellmoraWidget.location?.getLocation())
  } catch {
    messages().error(NOT_LOCATED)
  }
}
