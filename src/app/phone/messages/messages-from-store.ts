import { tracker } from '../../../bridge/analytics/analytics-dispatcher'
import { orvix } from '../../../client/orvix'
import type { AppNotificationRecord, MerchantRecord } from '../../../client/records/merchant'
import { appNotification } from '../../../common/store-notification'
import { inBackground } from '../../../tools/in-background'
import { lazyService } from '../../../tools/lazy-service'
import type { PublicText } from '../../../tools/public-text'
import { currentStore } from '../current-store'
import { pushActions } from './push-actions'
import { trackNotification } from './track-notification'

/** A message that arrives this soon after another message isn't shown, because two would be a nuisance. */
const MIN_PAUSE_MS = 10_000

/**
 * Shows a store's messages in a dialog: the welcome message when the store opens in the app, and push
 * notifications that arrive while the app is open.
 */
export class MessagesFromStore {
  private shownAt = -Infinity
  private readonly seenWelcomes = new Set<string>()

  /**
   * Shows the store's welcome message, once after each start of the app. Just after another message or a tap
   * on a notification it isn't shown, but still counts as received.
   */
  showWelcomeMessage({ id, app_notification }: MerchantRecord) {
    const key = `${id} ${app_notification?.id}`
    if (!app_notification || this.seenWelcomes.has(key)) return
    this.seenWelcomes.add(key)
    const message = { ...app_notification, merchant_id: id, notification_id: app_notification.id }
    if (!pushActions().stopAppNotification) this.show(message, 'AppMessage')
    trackNotification('received_in_app_message', message)
  }

  /** Shows a message, and reports it to analytics and to the backend when the shopper closes it. */
  show(message: AppNotificationRecord, source: 'AppMessage' | 'Push') {
    const now = Date.now()
    if (now - this.shownAt < MIN_PAUSE_MS) return
    this.shownAt = now
    const closed = appNotification(message, button =>
      pushActions().actionToFunction(button, message, 'appNotification'),
    )
    inBackground(
      closed.then(() => {
        tracker().trackEvent(source, 'displayed', message.id as PublicText)
        return orvix().merchants.appNotificationViewed(currentStore().merchant.id)
      }),
    )
  }
}

export const messagesFromStore = lazyService(() => new MessagesFromStore())
