import { tracker } from '../../../bridge/analytics/analytics-dispatcher'
import { orvix } from '../../../client/orvix'
import type { AppNotificationRecord, MerchantRecord } from '../../../client/records/merchant'
import { appNotification } from '../../../common/store-notification'
import { inBackground } from '../../../tools/in-background'
import { service } from '../../../tools/service'
import { currentStore } from '../store-in-app'
import { pushActions } from './push-actions'
import { trackNotification } from './track-notification'

/** Least time in ms between two messages. An earlier one is left out. */
const MIN_PAUSE = 10_000

/** Shows messages of a store over the app: one when the shopper enters the store, and push notifications. */
export class StoreMessages {
  private lastShown = -Infinity
  /** Welcome messages that the shopper has already got: she may enter the same store again. */
  private readonly received = new Set<string>()

  /** Shows the store's message once. After a tap on a notification it is left out, but counted. */
  showWelcomeMessage({ id, app_notification }: MerchantRecord) {
    const key = `${id} ${app_notification?.id}`
    if (!app_notification || this.received.has(key)) return
    this.received.add(key)
    const message = { ...app_notification, merchant_id: id, notification_id: app_notification.id }
    if (!pushActions().stopAppNotification) this.show(message, 'AppMessage')
    trackNotification('received_in_app_message', message)
  }

  show(message: AppNotificationRecord, source: 'AppMessage' | 'Push') {
    const now = Date.now()
    if (now - this.lastShown < MIN_PAUSE) return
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
