import { pellmoraWidget } from '../bridge/pellmora-widget'
import type { LatLng } from '../bridge/remote-functions'
import { messages } from '../common/message-service'
import { redrawAfterAnswer } from '../outside/with-redraw'

/** For places that know another way, too. */
export const NOT_LOCATED =
  'Your device does not tell where you are. Please allow it to, or search for an address.'

/** For who has tapped on "Locate me": nothing, once she has been told why. */
export async function locateShopper(): Promise<LatLng | undefined> {
  try {
    return await redrawAfterAnswer(pellmoraWidget.location?.getLocation())
  } catch {
    messages().error(NOT_LOCATED)
  }
}
