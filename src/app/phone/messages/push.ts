import { tracker } from '../../../bridge/analytics/analytics-dispatcher'
import type { AppNotificationRecord } from '../../../client/records/merchant'
import { ACTIONS } from '../../../common/action-table'
import { messages } from '../../../common/message-service'
import { storage } from '../../../common/storage-service'
import { type PushPayload, type PushRegistration, shellPlugin } from '../../../outside/native-shell'
import { inBackground } from '../../../tools/in-background'
import { service } from '../../../tools/service'
import { singleFlight } from '../../../tools/single-flight'
import { withTimeout } from '../../../tools/with-timeout'
import { nativeShell } from '../device/native-shell-service'
import { trackNotification } from './track-notification'

const ASKED = 'push_notification_already_asked_permission'
const DENIED = 'push_notification_already_denied_permission'

const QUESTION =
  'Enabling notifications will allow us to update you about events, special promotions and personalized offers.'

/** In ms: the app's start waits for a push service, and one that is out of reach may never answer. */
const PATIENCE = 10_000

/** Whether this phone takes a store's notifications, and those that come while the app is open. */
export class PushManagerService {
  private registration?: PushRegistration
  private onReceived?: (notification: AppNotificationRecord) => void
  private onLateToken?: () => void

  /**
   * At the app's start: asks the shopper where that is due, and answers whether notifications come, as
   * far as the phone says so soon.
   */
  async init(): Promise<boolean> {
    const isAllowed = (await this.shouldAskForPermission())
      ? await ask()
      : await this.gotPermission()
    if (!isAllowed || (await this.deniedPermission())) return false
    const registered = this.register()
    const isRegistered = await withTimeout(PATIENCE, registered)
    if (isRegistered === undefined)
      inBackground(registered.then(isThere => isThere && this.onLateToken?.()))
    return isRegistered ?? false
  }

  /** She wants them, whatever she has said before. Answers whether the phone agrees. */
  async setPush(): Promise<boolean> {
    await keep(DENIED, false)
    return this.register()
  }

  /** She wants none, also after the next start. */
  async unregister(): Promise<void> {
    const { registration } = this
    this.registration = undefined
    await keep(DENIED, true)
    await registration?.unregister().catch(failure => console.error('Still registered:', failure))
  }

  /** Whether notifications reach her here, as far as she and the phone are asked. */
  async receivesPush(): Promise<boolean> {
    return (await this.gotPermission()) && !(await this.deniedPermission())
  }

  async deniedPermission(): Promise<boolean> {
    return (await stored(DENIED)) === 'true'
  }

  /** Whether the phone itself lets them through. */
  async gotPermission(): Promise<boolean> {
    return (await shellPlugin('push')?.hasPermission()) ?? false
  }

  /** Only iPhones ask, and only once: she hears our reasons before that. */
  private async shouldAskForPermission(): Promise<boolean> {
    if (!shellPlugin('push')) return false
    const isWanted = nativeShell().isIos() && !(await this.gotPermission())
    const wasAsked = await stored(ASKED)
    await keep(ASKED, true)
    return isWanted && !wasAsked
  }

  getPushToken(): string | null {
    return this.registration?.registrationId ?? null
  }

  /** One listener, for what comes while the app is open. */
  onPushNotificationReceived(callback: (notification: AppNotificationRecord) => void) {
    this.onReceived = callback
  }

  /** One listener, for a token that comes when the start waits for it no longer. */
  onLatePushToken(callback: () => void) {
    this.onLateToken = callback
  }

  private readonly register = singleFlight(async () => {
    try {
      this.registration ??= await shellPlugin('push')?.register(OPTIONS, push => this.receive(push))
    } catch (failure) {
      console.error('This phone takes no notifications:', failure)
    }
    this.resetBadge()
    return this.registration !== undefined
  })

  private receive(push: PushPayload) {
    tracker().trackEvent('Push', 'system.received', push)
    trackNotification('received_in_app_push', push)
    this.resetBadge()
    this.onReceived?.(notificationOf(push))
  }

  /** Whoever has the app open has seen what is new. */
  private resetBadge() {
    this.registration
      ?.setBadge?.(0)
      .catch(failure => console.error('Failed resetting the badge counter', failure))
  }
}

/** Whoever leaves the question open has not said no. */
async function ask(): Promise<boolean> {
  const answer = await messages().pushNotificationPermission(QUESTION, 'Enable Notification?')
  if (answer === undefined) return false
  await keep(DENIED, !answer)
  tracker().trackEvent('Push', 'permission', answer ? 'approved' : 'denied')
  return answer
}

const OPTIONS = {
  android: { icon: 'icon_push' },
  ios: {
    alert: 'true',
    badge: 'true',
    sound: 'true',
    // What an iPhone offers beside a notification that names the action as its category.
    categories: Object.fromEntries(
      ACTIONS.map(({ name, title }) => [
        name,
        { yes: { callback: `push.${name}`, title, foreground: true, destructive: false } },
      ]),
    ),
  },
} as const

/** A phone that keeps nothing still takes notifications. */
const stored = (key: string) => storage().fetch(key).catch(none)
const keep = (key: string, value: boolean) => storage().store(key, value).catch(none)
const none = () => undefined

function notificationOf({ additionalData, ...push }: PushPayload): AppNotificationRecord {
  const { actions, disclaimer, picture } = additionalData ?? {}
  return { ...push, body: push.message, disclaimer, actions, image_url: picture }
}

export const push = service(() => new PushManagerService())
