import { Component } from 'preact'
import { tracker } from '../bridge/analytics/analytics-dispatcher'
import type { AppNotificationRecord, MessageAction } from '../client/records/merchant'
import { openPopup, type PopupButton } from '../pieces/popup'
import type { PublicText } from '../tools/public-text'
import { actionNameOf, notificationButtons } from './notification-action'

/**
 * Shows a store's notification in the phone app. `actionToFunction` returns the tap handler for a button's
 * action. Without `actionToFunction`, the only button is "Close".
 */
export function appNotification(
  notification: AppNotificationRecord,
  actionToFunction?: (action: MessageAction) => () => void,
): Promise<unknown> {
  return styledAppNotification(notification, toPopupButtons(notification, actionToFunction))
}

/** Shows a store's notification inside a widget. `performAction` performs the actions of its buttons. */
export function showWidgetNotification(
  notification: AppNotificationRecord,
  performAction?: (name: string, params: MessageAction['params'], caller: string) => void,
): Promise<unknown> {
  const buttons = toPopupButtons(
    notification,
    performAction &&
      (button => () => {
        const action = actionNameOf(button)
        if (action) performAction(action, button.params, 'Notifications')
      }),
  )
  return styledAppNotification(notification, buttons, true)
}

/** Opens a pop-up with a picture and a text, in the phone app and on widgets' pages. */
export function styledAppNotification<T>(
  notification: AppNotificationRecord,
  buttons: readonly PopupButton<T>[],
  hideBackdrop = false,
): Promise<T | undefined> {
  return openPopup({
    message: () => <NotificationInfo {...notification} />,
    cssClass: 'custom-message-popup',
    buttons,
    keepsPageUsable: hideBackdrop,
  })
}

function toPopupButtons(
  notification: AppNotificationRecord,
  toHandler?: (action: MessageAction) => () => void,
): PopupButton[] {
  const trackClose = () =>
    tracker().trackEvent('Push', 'appNotification.closed', notification.id as PublicText)
  const actions = toHandler ? notificationButtons(notification) : []
  return [
    { text: 'Close', type: 'notification-close-button', onTap: trackClose },
    ...actions.map(action => ({
      text: action.title ?? '',
      type: 'button-pellmora-alt',
      // Returns nothing (`void`), so that the notification closes at once and doesn't wait for the action.
      onTap: () => void toHandler?.(action)(),
    })),
  ]
}

/** The picture and the text of a notification. A tap on the picture hides the text, or shows it again. */
class NotificationInfo extends Component<AppNotificationRecord> {
  private isTextHidden = false
  private hasPictureFailed = false

  render({ image_url, title = '', body, disclaimer }: AppNotificationRecord) {
    const pictureName = `${title} notification image`
    const hiddenClass = this.isTextHidden ? 'text-hidden' : ''
    return (
      <>
        {image_url && !this.hasPictureFailed && (
          <button
            type="button"
            class={`image-container ${hiddenClass}`}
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
                this.hasPictureFailed = true
              }}
            />
            <i class="image-expand-icon fa fa-expand" />
          </button>
        )}
        <div id="messageData" class={`message-data-container ${hiddenClass}`}>
          <div>
            <div class="title-row">
              <i class="notification-bell-icon fa fa-bell pm-primary-alt-color" />
              <h2 class="title-text">{title}</h2>
              {/* Shows only on a product's page, where the notification is at first only its title. */}
              <button
                type="button"
                class="notification-opener pm-clear-button"
                onClick={({ currentTarget }) => showWhole(currentTarget)}
              >
                More
              </button>
            </div>
            <p class="body-row">{body}</p>
            {disclaimer && <p class="disclaimer-row">* {disclaimer}</p>}
          </div>
        </div>
      </>
    )
  }
}

function showWhole(opener: Element) {
  const notification = opener.closest('.custom-message-popup')
  notification?.classList.add('opened')
  // The button is hidden now, and can't keep the focus.
  notification?.querySelector<HTMLElement>('.pm-popup')?.focus()
}
