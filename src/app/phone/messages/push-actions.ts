import { tracker } from '../../../bridge/analytics/analytics-dispatcher'
import { orvix } from '../../../client/orvix'
import type { AppNotificationRecord, MessageAction } from '../../../client/records/merchant'
import { ACTIONS, type ActionName } from '../../../common/action-table'
import { actions } from '../../../common/actions'
import { actionNameOf } from '../../../common/notification-action'
import type { PushPayload } from '../../../outside/native-shell'
import { asList } from '../../../tools/as-list'
import { inBackground } from '../../../tools/in-background'
import { service } from '../../../tools/service'
import { currentStore } from '../store-in-app'
import { trackNotification } from './track-notification'

/** Set if the app showed the notification. Otherwise the phone did. */
type Caller = 'appNotification'
type Handler = (notification: AppNotificationRecord | PushPayload, caller?: Caller) => void

declare global {
  interface Window {
    /** The native shell calls these functions by name, like "push.openProduct". */
    push?: Record<ActionName, Handler>
  }
}

/** In ms: for this long after a tap on a notification, the app shows no message of the store. */
const QUIET_TIME = 20_000

/** Performs the actions of a store's notifications, which the phone or the app shows. */
class PushService {
  private lastActionAt = -Infinity

  /** Whether the shopper has just followed a notification: a message of the store would interrupt her. */
  get stopAppNotification(): boolean {
    return Date.now() - this.lastActionAt < QUIET_TIME
  }

  /**
   * Lets the native shell call the actions of tapped notifications. If the tap has started the app, the
   * action waits for `appOpened`, because it needs a store.
   */
  answerShell(appOpened: Promise<unknown>) {
    window.push = Object.fromEntries(
      ACTIONS.map(({ name }): [ActionName, Handler] => [
        name,
        (...args) => inBackground(appOpened.then(() => this.run(name, ...args))),
      ]),
    ) as Record<ActionName, Handler>
  }

  /** Returns the click handler for a button of a notification. */
  actionToFunction(button: MessageAction, notification: AppNotificationRecord, caller?: Caller) {
    const name = actionOfButton(button)
    return () => {
      if (name) this.run(name, notification, caller)
    }
  }

  private run(name: ActionName, notification: Parameters<Handler>[0], caller?: Caller) {
    if (!caller) trackNotification('received_system_push', notification)
    tracker().trackEvent('Push', `${caller ?? 'system'}.push.${name}`, notification)
    this.lastActionAt = Date.now()
    const button = buttonsOf(notification).find(button => actionOfButton(button) === name)
    inBackground(orvix().merchants.appNotificationViewed(currentStore().merchant.id))
    if (button) inBackground(actions().performAction(name, button.params))
  }
}

/** Reads the action from a callback like "push.openProduct", the text by which the shell calls it, too. */
function actionOfButton(button?: MessageAction): ActionName | undefined {
  return button?.callback?.startsWith('push.') ? actionNameOf(button) : undefined
}

function buttonsOf(notification: AppNotificationRecord & PushPayload): readonly MessageAction[] {
  return asList(notification.actions ?? notification.additionalData?.actions)
}

export const pushActions = service(() => new PushService())
