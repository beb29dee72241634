import { tracker } from '../bridge/analytics/analytics-dispatcher'
import { failureCode, failureText } from '../client/failure-text'
import { NO_YES_BUTTONS, openPopup, type PopupButton } from '../pieces/popup'
import { openToast, type ToastHandle } from '../pieces/toast'
import { withStyleSheet } from '../tools/late-scripts'
import { lazyService } from '../tools/lazy-service'
import type { PublicText, Reportable } from '../tools/public-text'

/**
 * The kind of dialogs that `MessageService` opens: our pop-ups, or the phone's own dialogs. It has nothing to
 * do with the server.
 */
export interface MessageBackend {
  alert(message: string): Promise<unknown>
  info(message: string, title?: string): Promise<unknown>
  /**
   * Callers must use the answer, and not the handlers of `buttons`: a phone's own dialogs ignore `buttons`,
   * and always have the buttons "No" and "Yes".
   */
  confirm(
    message: string,
    title?: string,
    css?: string,
    buttons?: readonly PopupButton<boolean>[],
  ): Promise<boolean | undefined>
}

const ERROR_CSS_CLASSES = 'error no-buttons animated fadeInDown'

const OK_BUTTON: PopupButton<undefined> = { text: 'ok', type: 'button-pellmora-alt' }

const popups: MessageBackend = {
  alert: message => openPopup({ message, buttons: [OK_BUTTON], outlivesScreen: true }),
  info: (message, title) =>
    openPopup({ message, title, buttons: [OK_BUTTON], outlivesScreen: true }),
  confirm: (message, title, css, buttons) =>
    openPopup({
      message,
      title,
      cssClass: css,
      buttons: buttons?.length ? buttons : NO_YES_BUTTONS,
    }),
}

/** Shows messages and questions to the shopper, for all screens. */
export class MessageService {
  private dialogs = popups
  private lastError?: ToastHandle

  /** Replaces our pop-ups by another kind of dialog, like the phone's own dialogs. */
  initWith(backend: MessageBackend) {
    this.dialogs = backend
  }

  /** Shows one of our own texts as an error, and reports this text to analytics. */
  error<const Text extends string>(
    message: Text & Reportable<Text>,
    css?: string,
    waitTime?: number,
  ): ToastHandle | undefined {
    tracker().trackException(message as PublicText)
    return this.showError(message, css, waitTime)
  }

  /**
   * Shows why something has failed. `failure` is a thrown value, or the backend's answer to a request that it
   * has refused. Analytics gets only its code, because the message can name the shopper.
   */
  failure(failure: unknown, message = failureText(failure)): ToastHandle | undefined {
    tracker().trackException(failureCode(failure))
    return this.showError(message)
  }

  private showError(message: string, css = '', waitTime?: number) {
    const toast = openToast({ message, cssClass: `${css} ${ERROR_CSS_CLASSES}`, timeOut: waitTime })
    if (toast) this.lastError = toast
    return toast
  }

  /**
   * Shows an error that stays until the shopper closes it. If the error is at the top of the page, the
   * element with the id `targetElementId` moves down below it. Don't rename this method, although its name
   * has a capital.
   */
  PersistedError(failure: unknown, targetElementId: string): ToastHandle | undefined {
    tracker().trackException(failureCode(failure))
    return openToast({
      message: failureText(failure),
      cssClass: ERROR_CSS_CLASSES,
      closeButton: true,
      onRenderOrClose(toast) {
        const target = document.getElementById(targetElementId)
        // For toasts at the bottom, the page makes room by itself.
        const isAbove = toast && !toast.closest('.at-foot')
        if (target) target.style.paddingTop = isAbove ? `${toast.offsetHeight - 10}px` : ''
      },
    })
  }

  /** Closes the last error. Call this when the shopper's next try has worked: the old error would confuse. */
  closeLastError() {
    this.lastError?.close()
  }

  success(message: string, css = ''): ToastHandle | undefined {
    return openToast({ message, cssClass: `${css} success no-buttons animated fadeInDown` })
  }

  warning(message: string, title?: string, css = ''): ToastHandle | undefined {
    return openToast({ message, title, cssClass: `${css} warning no-buttons` })
  }

  alert(message: string) {
    return this.dialogs.alert(message)
  }

  /** Opens a dialog, unlike `success` and `warning`, whose messages disappear by themselves. */
  info(message: string, title?: string) {
    return this.dialogs.info(message, title)
  }

  confirm(...question: Parameters<MessageBackend['confirm']>) {
    return this.dialogs.confirm(...question)
  }

  /**
   * Asks the shopper whether the app may send notifications. The phone itself can ask this only once, so it
   * asks only after a "Yes" in this pop-up. Rejects if the pop-up's script doesn't load.
   */
  async pushNotificationPermission(message: string, title?: string): Promise<boolean | undefined> {
    const { styledAppNotification } = await withStyleSheet(
      import('./store-notification'),
      'styles/store_notification',
    )
    const image_url = '/images/enableNotifications.jpg'
    return styledAppNotification({ title, body: message, image_url }, NO_YES_BUTTONS)
  }
}

export const messages = lazyService(() => new MessageService())
