import { Component } from 'preact'
import { tracker } from '../bridge/analytics/analytics-dispatcher'
import type { AppNotificationRecord, MessageAction } from '../client/records/merchant'
import { openPopup, type PopupButton } from '../pieces/popup'
import { actionNameOf, notificationButtons } from './notification-action'

/**
 * A store's notification in the phone app. `actionToFunction` gives what a button does; without it
 * there is only "Close".
 */
export function appNotification(
  notification: AppNotificationRecord,
  actionToFunction?: (action: MessageAction) => () => void,
): Promise<unknown> {
  return styledAppNotification(notification, choicesOf(notification, actionToFunction))
}

/** A store's notification in a widget page, whose action service does what a button names. */
export function webNotification(
  notification: AppNotificationRecord,
  performAction?: (name: string, params: MessageAction['params'], caller: string) => void,
): Promise<unknown> {
  const buttons = choicesOf(
    notification,
    performAction &&
      (button => () => {
        const action = actionNameOf(button)
        if (action) performAction(action, button.params, 'Notifications')
      }),
  )
  return styledAppNotification(notification, buttons, true)
}

export function styledAppNotification<T>(
  notification: AppNotificationRecord,
  buttons: readonly PopupButton<T>[],
  hideBackdrop = false,
): Promise<T | undefined> {
  return openPopup({
    message: () => <NotificationInfo {...notification} />,
    css: 'custom-message-popup',
    buttons,
    hideBackdrop,
  })
}

function choicesOf(
  notification: AppNotificationRecord,
  toHandler?: (action: MessageAction) => () => void,
): PopupButton[] {
  const close = () => tracker().trackEvent('Push', 'appNotification.closed', notification)
  const actions = toHandler ? notificationButtons(notification) : []
  return [
    { text: 'Close', type: 'notification-close-button', onTap: close },
    ...actions.map(action => ({
      text: action.title ?? '',
      type: 'button-pellmora-alt',
      // What the action answers, and when, is no matter of the notification: it is over by then.
      onTap: () => void toHandler?.(action)(),
    })),
  ]
}

/** A tap on the picture gives it the place of the text, and back. */
class NotificationInfo extends Component<AppNotificationRecord> {
  private isTextHidden = false
  private hasNoPicture = false

  render({ image_url, title = '', body, disclaimer }: AppNotificationRecord) {
    const pictureName = `${title} notification image`
    const hidden = this.isTextHidden ? 'text-hidden' : ''
    return (
      <>
        {image_url && !this.hasNoPicture && (
          <button
            type="button"
            class={`image-container ${hidden}`}
            aria-expanded={!this.isTextHidden}
            aria-controls="messageData"
            onClick={() => {
              this.isTextHidden = !this.isTextHidden
            }}
          >
            <img
              id="notificationMessageImage"
              src={image_url}
              alt={pictureName}
              title={pictureName}
              onError={() => {
                this.hasNoPicture = true
              }}
            />
            <i class="image-expand-icon fa fa-expand" />
          </button>
        )}
        <div id="messageData" class={`message-data-container ${hidden}`}>
          <div>
            <div class="title-row">
              <i class="notification-bell-icon fa fa-bell pm-primary-alt-color" />
              <h2 class="title-text">{title}</h2>
            </div>
            <p class="body-row">{body}</p>
            {disclaimer && <p class="disclaimer-row">* {disclaimer}</p>}
          </div>
        </div>
      </>
    )
  }
}
