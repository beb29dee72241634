/*
 * Draws one notification of a store as an article: picture, title, age, text and at most one
 * button. The record's actions come from `notificationButtons`; the button shows the first
 * action's title, but a tap hands the handler all of them together with the record, so the handler
 * decides what runs. The only state is the URL of a picture that failed to load.
 */
import { Component } from 'preact'
import type { MerchantMessageRecord, MessageAction } from '../client/records/merchant'
import { notificationButtons } from '../common/notification-action'
import { TimeAgo } from '../pieces/time-ago'
import { safeUrl } from '../tools/safe-url'

export type OnActionsClick = (actions: MessageAction[], message: MerchantMessageRecord) => void

interface NotificationProps {
  notification: MerchantMessageRecord
  /** Without it there is nothing to press. */
  onActionsClick?: OnActionsClick
}

/** What a store has told its customers. Of several things to do, the first one is offered. */
export class Notification extends Component<NotificationProps> {
  /** A picture that is not there. */
  private missing?: string

  render({ notification, onActionsClick }: NotificationProps) {
    const { title, body, image_url, start_date, active } = notification
    const actions = notificationButtons(notification)
    return (
      <article class={`notification ${active ? '' : 'old'}`} tabIndex={-1}>
        {image_url && image_url !== this.missing && (
          <img
            src={safeUrl(image_url)}
            alt=""
            onError={() => {
              // Keeping the URL and not a flag means that another picture is still tried, while
              // the failed one is left out of later renders.
              this.missing = image_url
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
