import { ACTIONS, type ActionName } from '../../../bridge/action-table'
import { tracker } from '../../../bridge/analytics/analytics-dispatcher'
import { orvix } from '../../../client/orvix'
import type { AppNotificationRecord, MessageAction } from '../../../client/records/merchant'
import { actionsService } from '../../../common/actions-service'
import { actionNameOf } from '../../../common/notification-action'
import type { PushPayload } from '../../../outside/native-shell'
import { asList } from '../../../tools/as-list'
import { inBackground } from '../../../tools/in-background'
import { lazyService } from '../../../tools/lazy-service'
import type { PublicText } from '../../../tools/public-text'
import { currentStore } from '../current-store'
import { trackNotification } from './track-notification'

/** Who showed the notification that was tapped: the app itself or, if undefined, the phone. */
type ShownBy = 'appNotification'
type TapHandler = (notification: AppNotificationRecord | PushPayload, shownBy?: ShownBy) => void

declare global {
  interface Window {
    /** After a tap on a notification, the native shell calls a function of this object. */
    push?: Record<ActionName, TapHandler>
  }
}

/** After a tap on a notification, no store shows its welcome message for this time. */
const NO_WELCOME_AFTER_TAP_MS = 20_000

/** Performs the action of a notification when the shopper taps on the notification or on a button in it. */
class PushService {
  private lastActionAt = -Infinity

  /**
   * Whether the shopper has just tapped on a notification. The store that opens then shows no welcome
   * message.
   */
  get stopAppNotification(): boolean {
    return Date.now() - this.lastActionAt < NO_WELCOME_AFTER_TAP_MS
  }

  /** A tap on a notification may have started the app. Its action then waits until a store is open. */
  listenToNotificationTaps(appOpened: Promise<unknown>) {
    window.push = Object.fromEntries(
      ACTIONS.map(({ name }): [ActionName, TapHandler] => [
        name,
        (...args) => inBackground(appOpened.then(() => this.run(name, ...args))),
      ]),
    ) as Record<ActionName, TapHandler>
  }

  /** Returns the click handler for a button of a notification. */
  actionToFunction(button: MessageAction, notification: AppNotificationRecord, shownBy?: ShownBy) {
    const name = actionOfButton(button)
    return () => {
      if (name) this.run(name, notification, shownBy)
    }
  }

  private run(name: ActionName, notification: Parameters<TapHandler>[0], shownBy?: ShownBy) {
    if (!shownBy) trackNotification('received_system_push', notification)
    const id = notification.id as PublicText
    tracker().trackEvent('Push', `${shownBy ?? 'system'}.push.${name}`, id)
    this.lastActionAt = Date.now()
    const button = buttonsOf(notification).find(button => actionOfButton(button) === name)
    inBackground(orvix().merchants.appNotificationViewed(currentStore().merchant.id))
    if (button) inBackground(actionsService().performAction(name, button.params))
  }
}

/** For example, a button with the callback "push.openProduct" has the action "openProduct". */
function actionOfButton(button?: MessageAction): ActionName | undefined {
  return button?.callback?.startsWith('push.') ? actionNameOf(button) : undefined
}

/** The buttons of a notification. In its record they are called "actions". */
function buttonsOf(notification: AppNotificationRecord & PushPayload): readonly MessageAction[] {
  return asList(notification.actions ?? notification.additionalData?.actions)
}

export const pushActions = lazyService(() => new PushService())
