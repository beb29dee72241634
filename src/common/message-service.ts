import { tracker } from '../bridge/analytics/analytics-dispatcher'
import { failureText } from '../client/failure-text'
import { NO_YES, openPopup, type PopupButton } from '../pieces/popup'
import { openToast, type ToastHandle } from '../pieces/toast'
import { service } from '../tools/service'
import { styledAppNotification } from './store-notification'

/** Shows what the shopper has to answer or to close. */
export interface MessageBackend {
  alert(message: string): Promise<unknown>
  info(message: string, title?: string): Promise<unknown>
  /**
   * Native dialogs know only "No" and "Yes", whatever buttons are given: act on the answer, never
   * in a button's handler.
   */
  confirm(
    message: string,
    title?: string,
    css?: string,
    buttons?: readonly PopupButton<boolean>[],
  ): Promise<boolean | undefined>
}

const ERROR = 'error no-buttons animated fadeInDown'

const OK: PopupButton<undefined> = { text: 'ok', type: 'button-pellmora-alt' }

const popups: MessageBackend = {
  alert: message => openPopup({ message, buttons: [OK], outlivesScreen: true }),
  info: (message, title) => openPopup({ message, title, buttons: [OK], outlivesScreen: true }),
  confirm: (message, title, css, buttons) =>
    openPopup({ message, title, css, buttons: buttons?.length ? buttons : NO_YES }),
}

/** How all screens speak to the shopper. */
export class MessageService {
  private backend = popups
  private lastError?: ToastHandle

  /** Replaces pop-ups by another kind of dialog, like a phone's own. */
  initWith(backend: MessageBackend) {
    this.backend = backend
  }

  /** Whatever was thrown, refused or lost, in words; analytics hears of it too. */
  error(failure: unknown, css = '', waitTime?: number): ToastHandle | undefined {
    const message = failureText(failure)
    tracker().trackException(message)
    const toast = openToast({ message, css: `${css} ${ERROR}`, timeOut: waitTime })
    if (toast) this.lastError = toast
    return toast
  }

  /**
   * An error that stays until it is closed. Where it shows above the page, the element of this id is
   * pushed down below it. (Page modules know the operation by this spelling.)
   */
  PersistedError(failure: unknown, targetElementId: string): ToastHandle | undefined {
    const message = failureText(failure)
    tracker().trackException(message)
    return openToast({
      message,
      css: ERROR,
      closeButton: true,
      onPlaced(toast) {
        const target = document.getElementById(targetElementId)
        // Where toasts stand at the foot, the page makes room for them there.
        const isAbove = toast && !toast.closest('.at-foot')
        if (target) target.style.paddingTop = isAbove ? `${toast.offsetHeight - 10}px` : ''
      },
    })
  }

  /** For what has worked at last: why it did not before would only confuse. */
  closeLastError() {
    this.lastError?.close()
  }

  success(message: string, css = ''): ToastHandle | undefined {
    return openToast({ message, css: `${css} success no-buttons animated fadeInDown` })
  }

  warning(message: string, title?: string, css = ''): ToastHandle | undefined {
    return openToast({ message, title, css: `${css} warning no-buttons` })
  }

  alert(message: string) {
    return this.backend.alert(message)
  }

  info(message: string, title?: string) {
    return this.backend.info(message, title)
  }

  confirm(...question: Parameters<MessageBackend['confirm']>) {
    return this.backend.confirm(...question)
  }

  /** Asks before the phone does, because a phone asks only once. */
  pushNotificationPermission(message: string, title?: string): Promise<boolean | undefined> {
    const image_url = '/images/enableNotifications.jpg'
    return styledAppNotification({ title, body: message, image_url }, NO_YES)
  }
}

export const messages = service(() => new MessageService())
