import { tracker } from '../../../bridge/analytics/analytics-dispatcher'
import { orvix } from '../../../client/orvix'
import type { AppNotificationRecord, MerchantRecord } from '../../../client/records/merchant'
import { appNotification } from '../../../common/store-notification'
import { inBackground } from '../../../tools/in-background'
import { service } from '../../../tools/service'
import { currentStore } from '../store-in-app'
import { pushActions } from './push-actions'
import { trackNotification } from './track-notification'

/** In ms: what comes sooner after another one is left out. */
const BETWEEN = 10_000

/** What a store tells its shoppers in the app: when they come in, and by pushes while they are there. */
export class StoreMessages {
  private lastShown = -Infinity
  /** Stores' own messages that she has had: she may come back to one of them. */
  private readonly told = new Set<string>()

  /** Whoever has come by a notification has read enough for once. */
  showWelcomeMessage({ id, app_notification }: MerchantRecord) {
    const which = `${id} ${app_notification?.id}`
    if (!app_notification || this.told.has(which)) return
    this.told.add(which)
    const message = { ...app_notification, merchant_id: id, notification_id: app_notification.id }
    if (!pushActions().stopAppNotification) this.show(message, 'AppMessage')
    trackNotification('received_in_app_message', message)
  }

  show(message: AppNotificationRecord, source: 'AppMessage' | 'Push') {
    const now = Date.now()
    if (now - this.lastShown < BETWEEN) return
    this.lastShown = now
    const closed = appNotification(message, button =>
      pushActions().actionToFunction(button, message, 'appNotification'),
    )
    inBackground(
      closed.then(() => {
        tracker().trackEvent(source, 'displayed', message)
        return orvix().merchants.appNotificationViewed(currentStore().merchant.id)
      }),
    )
  }
}

export const storeMessages = service(() => new StoreMessages())
