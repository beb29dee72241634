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

/** Who shows the notification whose button was pressed; without one it is the phone itself. */
type Caller = 'appNotification'
type Handler = (notification: AppNotificationRecord | PushPayload, caller?: Caller) => void

declare global {
  interface Window {
    /** The phone's shell calls these by name: "push.openProduct". */
    push?: Record<ActionName, Handler>
  }
}

/** In ms: so long after a notification she is busy with what she has followed it for. */
const FOLLOWING = 20_000

/** Does what a store offers in its notifications, be they shown by the phone or by the app. */
class PushService {
  private followedAt = -Infinity

  /** Whether a store's own message would only stand in her way. */
  get stopAppNotification(): boolean {
    return Date.now() - this.followedAt < FOLLOWING
  }

  /**
   * From now on the phone may call what is tapped outside the app. A tap that has opened the app is
   * followed once there is a store to follow it in.
   */
  answerShell(isOpen: Promise<unknown>) {
    window.push = Object.fromEntries(
      ACTIONS.map(({ name }): [ActionName, Handler] => [
        name,
        (...given) => inBackground(isOpen.then(() => this.run(name, ...given))),
      ]),
    ) as Record<ActionName, Handler>
  }

  /** What a button of a notification does when it is pressed. */
  actionToFunction(button: MessageAction, notification: AppNotificationRecord, caller?: Caller) {
    const name = pushedAction(button)
    return () => {
      if (name) this.run(name, notification, caller)
    }
  }

  private run(name: ActionName, notification: Parameters<Handler>[0], caller?: Caller) {
    if (!caller) trackNotification('received_system_push', notification)
    tracker().trackEvent('Push', `${caller ?? 'system'}.push.${name}`, notification)
    this.followedAt = Date.now()
    const button = buttonsOf(notification).find(one => pushedAction(one) === name)
    inBackground(orvix().merchants.appNotificationViewed(currentStore().merchant.id))
    if (button) inBackground(actions().performAction(name, button.params))
  }
}

/** The phone calls it by the same words, as a function of the window. */
function pushedAction(button?: MessageAction): ActionName | undefined {
  return button?.callback?.startsWith('push.') ? actionNameOf(button) : undefined
}

function buttonsOf(notification: AppNotificationRecord & PushPayload): readonly MessageAction[] {
  return asList(notification.actions ?? notification.additionalData?.actions)
}

export const pushActions = service(() => new PushService())
