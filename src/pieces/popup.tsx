import type { ComponentChildren } from 'preact'
import { Markup } from '../view/markup'
import { openAside } from './aside'
import { type LayerOptions, openLayer } from './layer'
import { NamedButton } from './named-button'

/**
 * A text is markup, which passes the sanitiser; anything that changes while it shows is a view, which
 * may also answer by itself.
 */
export type PopupContent<T = unknown> =
  string | ((answer: (answer?: T) => void) => ComponentChildren)

export interface PopupButton<T = unknown> {
  /** Markup. */
  text: string
  /** Its classes. */
  type?: string
  /** What it returns is the pop-up's answer. Preventing the event's default keeps the pop-up open. */
  onTap?(event: Event): T | undefined
}

interface PopupOptions<T = unknown> extends Pick<LayerOptions, 'outlivesScreen'> {
  title?: string
  message?: PopupContent<T>
  css?: string
  buttons?: readonly PopupButton<T>[]
  /** What scripts out there find the cross by, which a pop-up without buttons has. */
  closeLabel?: string
  /** The answer of a tap on the cross, where that means more than closing the pop-up. */
  closeAnswer?: T
  /** Has it stand in the page instead of above it: the shopper may go on without an answer. */
  hideBackdrop?: boolean
  /** Whether a tap beside it closes it, as Escape does. */
  closesOnOutsideTap?: boolean
  /** For a view that has all buttons itself: whether Escape may close it now. */
  mayClose?(): boolean
}

export const NO_YES: readonly PopupButton<boolean>[] = [
  { text: 'No', type: 'notification-close-button', onTap: () => false },
  { text: 'Yes', type: 'button-pellmora-alt', onTap: () => true },
]

let opened = 0

/**
 * Shows a pop-up and answers with what the tapped button gives. Escape and the phone's back button
 * tap the only button; where there is a choice they close the pop-up without an answer.
 */
export function openPopup<T>(options: PopupOptions<T>): Promise<T | undefined> {
  const { title, message, css = '', closeLabel = 'Close', hideBackdrop } = options
  const { closesOnOutsideTap, closeAnswer, outlivesScreen, mayClose } = options
  const buttons = options.buttons ?? []
  const isBare = !buttons.length && !mayClose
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
    const dismiss = () => {
      if (buttons.length === 1) tap(buttons[0]!, new Event('dismiss', { cancelable: true }))
      else if (mayClose?.() ?? true) settle()
    }
    /** Whoever has typed the answer sends it with Enter: the loud button stands last. */
    const send = (event: KeyboardEvent) => {
      // A form in the pop-up sends itself.
      const isTyped = (event.target as Element).matches('input:not(form *)') && !event.isComposing
      if (event.key !== 'Enter' || !isTyped || !buttons.length) return
      event.preventDefault()
      tap(buttons[buttons.length - 1]!, new Event('submit', { cancelable: true }))
    }

    const Popup = () => (
      <div
        class="pm-popup"
        role="alertdialog"
        aria-modal={!hideBackdrop}
        aria-labelledby={title ? `${id}-title` : `${id}-body`}
        aria-describedby={title && `${id}-body`}
        tabIndex={-1}
        onKeyDown={send}
      >
        {title && (
          <h2 class="pm-popup-title" id={`${id}-title`}>
            {title}
          </h2>
        )}
        <div class="pm-popup-body" id={`${id}-body`} ref={letKeysScroll}>
          {typeof message === 'function' ? message(settle) : <Markup text={message} />}
        </div>
        <div class="pm-popup-buttons" hidden={Boolean(mayClose)}>
          {isBare && (
            <NamedButton
              class="pm-icon-button"
              label={closeLabel}
              icon="fa-times"
              iconOnly
              data-autofocus
              onClick={() => settle(closeAnswer)}
            >
              Close
            </NamedButton>
          )}
          {buttons.map((button, position) => (
            <button
              type="button"
              class={button.type}
              data-autofocus={position === 0 || undefined}
              onClick={event => tap(button, event)}
            >
              <Markup text={button.text} />
            </button>
          ))}
        </div>
      </div>
    )
    const className = `${css} ${isBare ? 'no-buttons' : ''}`
    const open = hideBackdrop ? openAside : openLayer
    const close = open(Popup, {
      className,
      closesOnOutsideTap: closesOnOutsideTap,
      outlivesScreen,
      onDismiss: dismiss,
    })
  })
}

/** Arrow keys scroll only what has the focus, so a long text has to take it. */
function letKeysScroll(body: HTMLElement | null) {
  if (body && body.scrollHeight > body.clientHeight) body.tabIndex = 0
}
