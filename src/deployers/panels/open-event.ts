import { isUnderPellmoraHosting } from '../../bridge/page/pellmora-hosting'
import { pellmoraWidget } from '../../bridge/pellmora-widget'
import { afterwards } from '../../tools/afterwards'
import { sidePanels } from './side-panels'

/** How long its page gets to turn to the event before the panel opens, in ms. */
const TURNING = 200

/** Shows an event over the page, or on the page for events of a site that we host. */
export async function openEvent(merchantId: string, eventId: string) {
  if (isUnderPellmoraHosting())
    return location.assign(`/events?event-id=${encodeURIComponent(eventId)}`)
  await sidePanels().wanted('events')
  pellmoraWidget.events?.showEvent(merchantId, eventId)
  await afterwards(TURNING)
  await sidePanels().show('events')
}
