import { pellmoraWidget } from '../pellmora-widget'
import './sdk-mail'

/** Runs the work once the site has signed on, or now if it has. Before that no widget works. */
export function whenSiteSignedOn(work: () => void) {
  if (pellmoraWidget.sdkMail?.hasSignedOn) work()
  else addEventListener('PM_pellmoraWidgetReady', work, { once: true })
}
