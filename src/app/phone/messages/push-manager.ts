import { ACTIONS } from '../../../bridge/action-table'
import { tracker } from '../../../bridge/analytics/analytics-dispatcher'
import type { AppNotificationRecord } from '../../../client/records/merchant'
import { messages } from '../../../common/message-service'
import { storage } from '../../../common/storage-service'
import { type PushPayload, type PushRegistration, shellPlugin } from '../../../outside/native-shell'
import { inBackground } from '../../../tools/in-background'
import { joinRepeatedCalls } from '../../../tools/join-repeated-calls'
import { lazyService } from '../../../tools/lazy-service'
import type { PublicText } from '../../../tools/public-text'
import { waitAtMost } from '../../../tools/wait-at-most'
import { nativeShell } from '../device/native-shell-service'
import { trackNotification } from './track-notification'

/** Under this storage key the app notes that it has asked the shopper for permission. */
const ASKED_KEY = 'push_notification_already_asked_permission'
/** Under this storage key the app notes whether the shopper has turned notifications off. */
const REFUSED_KEY = 'push_notification_already_denied_permission'

const QUESTION =
  'Enabling notifications will allow us to update you about events, special promotions and personalized offers.'

/** `init` waits only this long for the phone's push service, which may never answer. */
const REGISTRATION_TIMEOUT_MS = 10_000

/** Registers the phone for push notifications, and receives them while the app is open. */
export class PushManagerService {
  private registration?: PushRegistration
  private onReceived?: (notification: AppNotificationRecord) => void
  private onLateToken?: () => void

  /**
   * Runs when a store opens: asks the shopper for permission if needed, and registers the phone. Resolves
   * with whether the phone is registered, or with false after a timeout.
   */
  async init(): Promise<boolean> {
    const isAllowed = (await this.shouldAskForPermission())
      ? await askForPermission()
      : await this.gotPermission()
    if (!isAllowed || (await this.deniedPermission())) return false
    const registered = this.register()
    const isRegistered = await waitAtMost(REGISTRATION_TIMEOUT_MS, registered)
    if (isRegistered === undefined)
      inBackground(registered.then(succeeded => succeeded && this.onLateToken?.()))
    return isRegistered ?? false
  }

  /** Turns push notifications on, if the phone allows them. Resolves with whether they are on. */
  async setPush(): Promise<boolean> {
    await storeFlag(REFUSED_KEY, false)
    return this.register()
  }

  /** Turns push notifications off, also for the next starts of the app. */
  async unregister(): Promise<void> {
    const { registration } = this
    this.registration = undefined
    await storeFlag(REFUSED_KEY, true)
    await registration?.unregister().catch(failure => console.error('Still registered:', failure))
  }

  /** Whether both the phone and the shopper allow notifications. */
  async receivesPush(): Promise<boolean> {
    return (await this.gotPermission()) && !(await this.deniedPermission())
  }

  /** Whether the shopper has turned notifications off in the app. */
  async deniedPermission(): Promise<boolean> {
    return (await readFlag(REFUSED_KEY)) === 'true'
  }

  /** Whether the phone's own settings allow notifications. */
  async gotPermission(): Promise<boolean> {
    return (await shellPlugin('push')?.hasPermission()) ?? false
  }

  /**
   * Whether the app should ask for permission before the phone does. An iPhone asks only once, so the shopper
   * should know the reason by then. The app asks only once, too: later calls return false.
   */
  private async shouldAskForPermission(): Promise<boolean> {
    if (!shellPlugin('push')) return false
    const isWanted = nativeShell().isIos() && !(await this.gotPermission())
    const wasAsked = await readFlag(ASKED_KEY)
    await storeFlag(ASKED_KEY, true)
    return isWanted && !wasAsked
  }

  getPushToken(): string | null {
    return this.registration?.registrationId ?? null
  }

  /** Sets the only listener for notifications that arrive while the app is open. */
  onPushNotificationReceived(callback: (notification: AppNotificationRecord) => void) {
    this.onReceived = callback
  }

  /** Sets the only listener for a push token that arrives after `init` has stopped waiting. */
  onLatePushToken(callback: () => void) {
    this.onLateToken = callback
  }

  private readonly register = joinRepeatedCalls(async () => {
    try {
      this.registration ??= await shellPlugin('push')?.register(REGISTRATION_OPTIONS, push =>
        this.receive(push),
      )
    } catch (failure) {
      console.error('This phone takes no notifications:', failure)
    }
    this.resetBadge()
    return this.registration !== undefined
  })

  private receive(push: PushPayload) {
    tracker().trackEvent('Push', 'system.received', push.id as PublicText)
    trackNotification('received_in_app_push', push)
    this.resetBadge()
    this.onReceived?.(toNotification(push))
  }

  /** Removes the number of unread notifications from the app's icon. */
  private resetBadge() {
    this.registration
      ?.setBadge?.(0)
      .catch(failure => console.error('Failed resetting the badge counter', failure))
  }
}

/** If the shopper closes the question without an answer, that isn't stored as a "No". */
async function askForPermission(): Promise<boolean> {
  const answer = await messages()
    .pushNotificationPermission(QUESTION, 'Enable Notification?')
    .catch(async failure => {
      // The shopper hasn't seen the question, so the app asks at its next start.
      await storage().remove(ASKED_KEY).catch(ignoreFailure)
      throw failure
    })
  if (answer === undefined) return false
  await storeFlag(REFUSED_KEY, !answer)
  tracker().trackEvent('Push', 'permission', answer ? 'approved' : 'denied')
  return answer
}

const REGISTRATION_OPTIONS = {
  android: { icon: 'icon_push' },
  ios: {
    alert: 'true',
    badge: 'true',
    sound: 'true',
    // The buttons that an iPhone shows with a notification, by the notification's category.
    categories: Object.fromEntries(
      ACTIONS.map(({ name, title }) => [
        name,
        {
          yes: {
            callback: `push.${name}`,
            title,
            foreground: true,
            destructive: false,
          },
        },
      ]),
    ),
  },
} as const

// If the storage fails, notifications still work.
const readFlag = (key: string) => storage().fetch(key).catch(ignoreFailure)
const storeFlag = (key: string, value: boolean) => storage().store(key, value).catch(ignoreFailure)
const ignoreFailure = () => undefined

function toNotification({ additionalData, ...push }: PushPayload): AppNotificationRecord {
  const { actions, disclaimer, picture } = additionalData ?? {}
  return { ...push, body: push.message, disclaimer, actions, image_url: picture }
}

export const pushManager = lazyService(() => new PushManagerService())
