import type { ComponentChildren } from 'preact'
import { isBlank } from '../tools/is-blank'
import { Markup } from '../view/markup'
import { openLayer } from './layer'

/** A text is markup, which passes the sanitiser; anything that changes while it shows is a view. */
export type Content = string | (() => ComponentChildren)

export interface PopupButton<T = unknown> {
  /** Markup. */
  text: string
  /** Its classes. */
  type?: string
  /** What it returns is the pop-up's answer. Preventing the event's default keeps the pop-up open. */
  onTap?(event: Event): T | undefined
}

export interface PopupOptions<T = unknown> {
  title?: string
  message?: Content
  css?: string
  buttons?: readonly PopupButton<T>[]
  /** Leaves the page undimmed. */
  hideBackdrop?: boolean
  /** Whether a tap beside it closes it, as Escape does. */
  closesBeside?: boolean
}

export const NO_YES: readonly PopupButton<boolean>[] = [
  { text: 'No', type: 'notification-close-button', onTap: () => false },
  { text: 'Yes', type: 'button-pellmora-alt', onTap: () => true },
]

const CLOSE_MARK: PopupButton<never> = {
  text: '<i class="fa fa-times"></i>',
  type: 'pm-icon-button',
}

let opened = 0

/**
 * Shows a pop-up and answers with what the tapped button gives. Escape and the phone's back button
 * tap the only button; where there is a choice they close the pop-up without an answer.
 */
export function openPopup<T>(options: PopupOptions<T>): Promise<T | undefined> {
  const { title, message, css = '', hideBackdrop, closesBeside } = options
  const isBare = isBlank(options.buttons)
  const buttons = isBare ? [CLOSE_MARK] : options.buttons!
  const id = `pm-popup-${++opened}`

  return new Promise(resolve => {
    const settle = (answer?: T) => {
      close()
      resolve(answer)
    }
    const tap = (button: PopupButton<T>, event: Event) => {
      let answer: T | undefined
      try {
        answer = button.onTap?.(event)
      } finally {
        // What a button does may fail; its pop-up must not stay for ever because of that.
        if (!event.defaultPrevented) settle(answer)
      }
    }
    const dismiss = () =>
      buttons.length === 1 ? tap(buttons[0]!, new Event('dismiss', { cancelable: true })) : settle()

    const Popup = () => (
      <div
        class="pm-popup"
        role="alertdialog"
        aria-modal="true"
        aria-labelledby={title ? `${id}-title` : `${id}-body`}
        aria-describedby={title && `${id}-body`}
        tabIndex={-1}
      >
        {title && (
          <h2 class="pm-popup-title" id={`${id}-title`}>
            {title}
          </h2>
        )}
        <div class="pm-popup-body" id={`${id}-body`} ref={letKeysScroll}>
          {typeof message === 'function' ? message() : <Markup text={message} />}
        </div>
        <div class="pm-popup-buttons">
          {buttons.map((button, position) => (
            <button
              type="button"
              class={button.type}
              aria-label={button === CLOSE_MARK ? 'Close' : undefined}
              autofocus={position === 0}
              onClick={event => tap(button, event)}
            >
              <Markup text={button.text} />
            </button>
          ))}
        </div>
      </div>
    )
    const className = [css, isBare && 'no-buttons', hideBackdrop && 'pm-undimmed']
    const close = openLayer(Popup, {
      className: className.filter(Boolean).join(' '),
      closesBeside,
      onDismiss: dismiss,
    })
  })
}

/** Arrow keys scroll only what has the focus, so a long text has to take it. */
function letKeysScroll(body: HTMLElement | null) {
  if (body && body.scrollHeight > body.clientHeight) body.tabIndex = 0
}
