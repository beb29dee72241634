import { orvix } from '../../../client/orvix'
import { usageStatistics } from '../../../common/send-ping-service'
import { inBackground } from '../../../tools/in-background'
import { appConfig } from '../config/app-config-service'
import { nativeShell } from '../device/native-shell-service'
import { pushManager } from '../messages/push-manager'

/** Sets the details in all later usage reports (pings): the app, the store and the phone. */
export function setUsageReportDetails() {
  const shell = nativeShell()
  const details = {
    ...appConfig().pingInformation(),
    push_token: pushManager().getPushToken(),
    device_info: shell.deviceInfo(),
  }
  if (shell.isPhone()) return usageStatistics().init('MobileApp', details)
  const { href: url_origin, hostname } = location
  usageStatistics().init('MobileAppWeb', {
    ...details,
    user_agent: navigator.userAgent,
    url_origin,
    hostname,
  })
}

/** Reports to the backend that this phone has the app, with the token for push notifications. */
export function sendAppPing() {
  const token = pushManager().getPushToken()
  console.debug(`Sending ping ${token ? 'with' : 'without'} a push token.`)
  const { appId, appVersion } = appConfig().appInformation()
  const device = nativeShell().deviceInfo()
  const deviceDetails = device ?? { browser: navigator.userAgent }
  inBackground(orvix().widgetStat.appPing(appId, appVersion, device?.uuid, deviceDetails, token))
}

/** Reports a bug in the app to the backend. The text must not contain anything about the shopper. */
export function sendAppError(error: string) {
  const { appId, appVersion } = appConfig().appInformation()
  inBackground(
    orvix().widgetStat.appError(appId, appVersion, nativeShell().deviceInfo()?.uuid, error),
  )
}
