import { shellPlugin } from '../../../outside/native-shell'
import { appConfig } from '../config/app-config-service'
import { nativeShell } from './native-shell-service'

/** Whether the phone leads to the app's page in its app store, and the app has one there. */
export function hasRateUs(): boolean {
  const { appleId } = appConfig().appInformation()
  return Boolean(shellPlugin('storeReview')) && (nativeShell().isAndroid() || /^\d+$/.test(appleId))
}

export function rateUs() {
  const { packageName, appleId } = appConfig().appInformation()
  if (!hasRateUs()) return console.error("We can't use the RateUs feature.")
  shellPlugin('storeReview')?.open(nativeShell().isAndroid() ? packageName : appleId)
}
