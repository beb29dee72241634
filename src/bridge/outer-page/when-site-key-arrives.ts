import { pellmoraWidget } from '../pellmora-widget'
import './sdk-queue'

/** Waits until the site has given us its key, and then calls `work`. Without the key no widget works. */
export function whenSiteKeyArrives(work: () => void) {
  if (pellmoraWidget.sdkMail?.hasSignedOn) work()
  else addEventListener('PM_pellmoraWidgetReady', work, { once: true })
}
