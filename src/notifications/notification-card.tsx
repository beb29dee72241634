import { Component } from 'preact'
import type { MerchantMessageRecord, MessageAction } from '../client/records/merchant'
import { notificationButtons } from '../common/notification-action'
import { TimeAgo } from '../pieces/time-ago'
import { safeUrl } from '../tools/safe-url'

/** Called with the valid actions of a notification when the shopper taps on its only button. */
export type OnActionsClick = (actions: MessageAction[], message: MerchantMessageRecord) => void

interface NotificationProps {
  notification: MerchantMessageRecord
  /** Without this handler, the notification has no button. */
  onActionsClick?: OnActionsClick
}

/** A notification of a store. Its only button has the title of its first valid action. */
export class NotificationCard extends Component<NotificationProps> {
  /** The URL of a picture that didn't load. The notification then shows without it. */
  private brokenImage?: string

  render({ notification, onActionsClick }: NotificationProps) {
    const { title, body, image_url, start_date, active } = notification
    const actions = notificationButtons(notification)
    return (
      <article class={`notification ${active ? '' : 'old'}`} tabIndex={-1}>
        {image_url && image_url !== this.brokenImage && (
          <img
            src={safeUrl(image_url)}
            alt=""
            onError={() => {
              this.brokenImage = image_url
            }}
          />
        )}
        {title && <h3>{title}</h3>}
        {start_date && (
          <p class="pm-note">
            <i class="fa fa-bell fa-small" />
            <TimeAgo time={start_date} />
          </p>
        )}
        <p>{body}</p>
        {onActionsClick && actions[0] && (
          <button
            type="button"
            class="button-pellmora-outline"
            onClick={() => onActionsClick(actions, notification)}
          >
            {actions[0].title}
          </button>
        )}
      </article>
    )
  }
}
