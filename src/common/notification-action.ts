import type { MessageAction } from '../client/records/merchant'
import { asList } from '../tools/as-list'
import { type ActionName, findAction } from './action-table'

/** What a notification's button does: its callback is a word, a dot and the name of an action of ours. */
export function actionNameOf(button?: MessageAction): ActionName | undefined {
  return findAction(button?.callback?.split('.')[1] ?? '')?.name
}

/** Its buttons, as far as there is something to read on them. One in a push may be anything. */
export function notificationButtons({ actions }: { actions?: MessageAction[] }): MessageAction[] {
  return asList(actions).filter(button => button?.title)
}
