import type { MessageAction } from '../client/records/merchant'
import { type ActionName, actionNamed } from './action-table'

const START = 'push.'

/** What a notification's button does: its callback is "push." and the name of an action, and nothing else. */
export function notificationAction(button?: MessageAction): ActionName | undefined {
  const { callback } = button ?? {}
  return callback?.startsWith(START) ? actionNamed(callback.slice(START.length))?.name : undefined
}
