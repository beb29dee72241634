import type { MessageAction } from '../client/records/merchant'
import { type ActionName, actionNamed } from './action-table'

/** What a notification's button does: its callback is a word, a dot and the name of an action of ours. */
export function notificationAction(button?: MessageAction): ActionName | undefined {
  return actionNamed(button?.callback?.split('.')[1] ?? '')?.name
}
