import { orvix } from '../../../client/orvix'
import { pings } from '../../../common/send-ping-service'
import { inBackground } from '../../../tools/in-background'
import { appConfig } from '../config/app-config-service'
import { nativeShell } from '../device/native-shell-service'
import { push } from '../messages/push'

/** Says once for all later pings which app, store and phone they come from. */
export function setPingDetails() {
  const shell = nativeShell()
  const told = {
    ...appConfig().pingInformation(),
    push_token: push().getPushToken(),
    device_info: shell.deviceInfo(),
  }
  if (shell.isPhone()) return pings().init('MobileApp', told)
  const { href: url_origin, hostname } = location
  pings().init('MobileAppWeb', { ...told, user_agent: navigator.userAgent, url_origin, hostname })
}

/** Tells the platform that this phone has the app, and where its notifications reach it. */
export function sendAppPing() {
  const token = push().getPushToken()
  console.debug(`Sending ping ${token ? 'with' : 'without'} a push token.`)
  const { appId, appVersion } = appConfig().appInformation()
  const device = nativeShell().deviceInfo()
  const told = device ?? { browser: navigator.userAgent }
  inBackground(orvix().widgetStat.appPing(appId, appVersion, device?.uuid, told, token))
}

/** Tells the platform what has gone wrong in the app, in a text that may leave the phone. */
export function sendAppError(error: string) {
  const { appId, appVersion } = appConfig().appInformation()
  inBackground(
    orvix().widgetStat.appError(appId, appVersion, nativeShell().deviceInfo()?.uuid, error),
  )
}
