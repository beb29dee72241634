import { pellmoraWidget } from '../pellmora-widget'
import './sdk-mail'

/** At once, or when the site has signed on: before that nothing of the shop can be had. */
export function whenSiteSignedOn(work: () => void) {
  if (pellmoraWidget.sdkMail?.hasSignedOn) work()
  else addEventListener('PM_pellmoraWidgetReady', work, { once: true })
}
