import { ACTIONS, type ActionName, findAction } from '../bridge/action-table'
import type { MessageAction } from '../client/records/merchant'
import { asList } from '../tools/as-list'

/** Finds the action of a notification's button, whose `callback` is a text like "push.openProduct". */
export function actionNameOf(button?: MessageAction): ActionName | undefined {
  return findAction(button?.callback?.split('.')[1] ?? '', ACTIONS)?.name
}

/** The buttons of a notification. Invalid buttons, which have no text, are left out. */
export function notificationButtons({ actions }: { actions?: MessageAction[] }): MessageAction[] {
  return asList(actions).filter(button => button?.title)
}
