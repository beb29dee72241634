import { shellPlugin } from '../../../outside/native-shell'
import { appConfig } from '../config/app-config-service'
import { nativeShell } from './native-shell-service'

/** Whether the phone can open the app's page in the app store, where shoppers rate the app. */
export function hasRateUs(): boolean {
  const { appleId } = appConfig().appInformation()
  return Boolean(shellPlugin('storeReview')) && (nativeShell().isAndroid() || /^\d+$/.test(appleId))
}

export function rateUs() {
  const { packageName, appleId } = appConfig().appInformation()
  if (!hasRateUs()) return console.error("We can't use the RateUs feature.")
  shellPlugin('storeReview')?.open(nativeShell().isAndroid() ? packageName : appleId)
}
