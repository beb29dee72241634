import type { ComponentChildren } from 'preact'
import { FixedAriaLabelButton } from './fixed-aria-label-button'
import { stopEvent } from './stop-event'

interface ScreenFooterProps {
  /** Called by the back button, which shows only with this function. */
  goBack?(): void
  backText?: string
  mainIcon: string
  mainText: string
  /** The main button's `aria-label`, by which merchants' scripts find the button. By default `mainText`. */
  mainAriaLabel?: string
  mainAction?(): void
  /** The id of a form that the main button sends, instead of calling `mainAction`. */
  form?: string
  mainDisabled?: boolean
  /** Shows a spinner in the main button, which then ignores taps. */
  isBusy?: boolean
  /** A text above the buttons, which shoppers have to read before they tap. */
  children?: ComponentChildren
}

/** The buttons at the bottom of a screen: one goes back, the main one goes on. */
export function ScreenFooter(props: ScreenFooterProps) {
  const { goBack, backText = 'Back', mainIcon, mainText, mainAriaLabel = mainText } = props
  const { mainAction, form, mainDisabled, isBusy, children } = props
  return (
    <footer class="cart-footer pm-header-background">
      {children}
      {goBack && (
        <button
          type="button"
          class="go-back-button button-stable pm-primary-color"
          onClick={event => {
            stopEvent(event)
            goBack()
          }}
        >
          {backText}
        </button>
      )}
      <FixedAriaLabelButton
        type={form ? 'submit' : 'button'}
        form={form}
        class="main-cart-footer-button pm-btn pm-primary-color"
        fixedAriaLabel={mainAriaLabel}
        icon={mainIcon}
        disabled={mainDisabled}
        isBusy={isBusy}
        onClick={event => {
          if (form && !isBusy) return
          stopEvent(event)
          // The second click of a double click may hit this button if the first has changed the screen.
          if (!isBusy && event.detail < 2) mainAction?.()
        }}
      >
        {mainText}
      </FixedAriaLabelButton>
    </footer>
  )
}
