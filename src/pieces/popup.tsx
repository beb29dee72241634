import type { ComponentChildren } from 'preact'
import { Markup } from '../view/markup'
import { FixedAriaLabelButton } from './fixed-aria-label-button'
import { type LayerOptions, openLayer } from './layer'
import { showAtPageTop } from './show-at-page-top'

/**
 * HTML, which the pop-up sanitises, or a function for content that changes while the pop-up is open. The
 * function gets `answer`, which closes the pop-up with an answer.
 */
export type PopupContent<T = unknown> =
  string | ((answer: (answer?: T) => void) => ComponentChildren)

export interface PopupButton<T = unknown> {
  /** HTML, which the pop-up sanitises. */
  text: string
  /** The button's CSS classes, like "button-pellmora-alt". */
  type?: string
  /** Returns the pop-up's answer. `event.preventDefault()` keeps the pop-up open. */
  onTap?(event: Event): T | undefined
}

interface PopupOptions<T = unknown> extends Pick<LayerOptions, 'outlivesScreen'> {
  title?: string
  message?: PopupContent<T>
  cssClass?: string
  buttons?: readonly PopupButton<T>[]
  /** The `aria-label` by which merchants' scripts find the cross of a pop-up without buttons. */
  closeLabel?: string
  /** The pop-up's answer when the shopper taps the cross. By default undefined, as with Escape. */
  closeButtonResult?: T
  /** Shows the pop-up as a part of the page instead of over it: the shopper can go on without answering. */
  keepsPageUsable?: boolean
  /** Whether a tap outside closes the pop-up, as Escape does. */
  closesOnOutsideTap?: boolean
  /** Whether `message` has buttons of its own. If so, the pop-up adds no cross. */
  messageHasButtons?: boolean
  /** If this returns false, Escape and the phone's back button don't close a pop-up without buttons. */
  canDismiss?(): boolean
}

export const NO_YES_BUTTONS: readonly PopupButton<boolean>[] = [
  { text: 'No', type: 'notification-close-button', onTap: () => false },
  { text: 'Yes', type: 'button-pellmora-alt', onTap: () => true },
]

let popupCount = 0

/**
 * Shows a pop-up, and resolves with the answer of the button that the shopper taps. If there is exactly one
 * button, Escape and the phone's back button tap it. Otherwise they close the pop-up without an answer.
 */
export function openPopup<T>(options: PopupOptions<T>): Promise<T | undefined> {
  const { title, message, cssClass = '', closeLabel = 'Close', keepsPageUsable } = options
  const { closesOnOutsideTap, closeButtonResult, outlivesScreen, messageHasButtons, canDismiss } =
    options
  const buttons = options.buttons ?? []
  const hasCross = !buttons.length && !messageHasButtons
  const id = `pm-popup-${++popupCount}`

  return new Promise(resolve => {
    const closeWith = (answer?: T) => {
      close()
      resolve(answer)
    }
    const tap = (button: PopupButton<T>, event: Event) => {
      let answer: T | undefined
      try {
        answer = button.onTap?.(event)
      } finally {
        // The pop-up closes even if `onTap` throws.
        if (!event.defaultPrevented) closeWith(answer)
      }
    }
    const dismiss = () => {
      if (buttons.length === 1) tap(buttons[0]!, new Event('dismiss', { cancelable: true }))
      else if (canDismiss?.() ?? true) closeWith()
    }
    /** Enter in a text field taps the last button, which is the main one. */
    const tapMainButtonOnEnter = (event: KeyboardEvent) => {
      // A form in the pop-up handles Enter itself.
      const isTyped = (event.target as Element).matches('input:not(form *)') && !event.isComposing
      if (event.key !== 'Enter' || !isTyped || !buttons.length) return
      event.preventDefault()
      tap(buttons[buttons.length - 1]!, new Event('submit', { cancelable: true }))
    }

    const Popup = () => (
      <div
        class="pm-popup"
        role="alertdialog"
        aria-modal={!keepsPageUsable}
        aria-labelledby={title ? `${id}-title` : `${id}-body`}
        aria-describedby={title && `${id}-body`}
        tabIndex={-1}
        onKeyDown={tapMainButtonOnEnter}
      >
        {title && (
          <h2 class="pm-popup-title" id={`${id}-title`}>
            {title}
          </h2>
        )}
        <div class="pm-popup-body" id={`${id}-body`} ref={letKeysScroll}>
          {typeof message === 'function' ? message(closeWith) : <Markup text={message} />}
        </div>
        <div class="pm-popup-buttons" hidden={messageHasButtons}>
          {hasCross && (
            <FixedAriaLabelButton
              class="pm-icon-button"
              fixedAriaLabel={closeLabel}
              icon="fa-times"
              iconOnly
              data-autofocus
              onClick={() => closeWith(closeButtonResult)}
            >
              Close
            </FixedAriaLabelButton>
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
    const className = `${cssClass} ${hasCross ? 'no-buttons' : ''}`
    const open = keepsPageUsable ? showAtPageTop : openLayer
    const close = open(Popup, {
      className,
      closesOnOutsideTap,
      outlivesScreen,
      onDismiss: dismiss,
    })
  })
}

/** Makes a long text focusable, because arrow keys scroll only the area with the focus. */
function letKeysScroll(body: HTMLElement | null) {
  if (body && body.scrollHeight > body.clientHeight) body.tabIndex = 0
}
