import type { ComponentChildren } from 'preact'
import { NamedButton } from './named-button'
import { stopEvent } from './stop-event'

interface ScreenFooterProps {
  /** Shows "Back", or whatever the way out is called here. */
  goBack?(): void
  backText?: string
  mainIcon: string
  mainText: string
  /** What scripts out there find the main button by, where that is not its text. */
  mainLabel?: string
  mainAction?(): void
  /** Sends the form of this id in place of an action. */
  form?: string
  mainDisabled?: boolean
  /** While its answer is on the way, the main button takes no second tap. */
  isBusy?: boolean
  /** What has to be read before the main button is pressed. */
  children?: ComponentChildren
}

/** The foot of a screen, at the thumb: the way back, and the one next step. */
export function ScreenFooter(props: ScreenFooterProps) {
  const { goBack, backText = 'Back', mainIcon, mainText, mainLabel = mainText } = props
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
      <NamedButton
        type={form ? 'submit' : 'button'}
        form={form}
        class="main-cart-footer-button pm-btn pm-primary-color"
        label={mainLabel}
        icon={mainIcon}
        disabled={mainDisabled}
        isBusy={isBusy}
        onClick={event => {
          if (form && !isBusy) return
          stopEvent(event)
          // A double click may have begun on another screen's button at this place.
          if (!isBusy && event.detail < 2) mainAction?.()
        }}
      >
        {mainText}
      </NamedButton>
    </footer>
  )
}
