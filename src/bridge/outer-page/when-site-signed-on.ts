import { pellmoraWidget } from '../pellmora-widget'
import './sdk-queue'

/** Waits until the site has signed on with its key, and then does the work: before that no widget works. */
export function whenSiteSignedOn(work: () => void) {
  if (pellmoraWidget.sdkQueue?.hasSiteKey) work()
  else addEventListener('PM_pellmoraWidgetReady', work, { once: true })
}
