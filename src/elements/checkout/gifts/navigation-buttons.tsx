import type { ComponentChildren } from 'preact'
import { BusyButton } from '../busy-button'

interface NavigationButtonsProps {
  showBack?: boolean
  showContinue?: boolean
  enableContinue?: boolean
  continueText?: string
  /** Whether the main button is busy: it shows a spinner and ignores taps. */
  isBusy?: boolean
  /** The text of the main button while it is busy. Without it, a spinner shows. */
  busyText?: string
  /** Called after a tap on "Back". */
  notifyBack?(): void
  /** Called after a tap on the main button, whatever its text is. */
  notifyContinue?(): void
  /** Shown after the buttons, for example a request to sign in. */
  children?: ComponentChildren
}

/** The buttons that lead to the previous and to the next step. */
export function NavigationButtons({
  showBack,
  showContinue,
  enableContinue,
  continueText = 'Continue',
  isBusy = false,
  busyText,
  notifyBack,
  notifyContinue,
  children,
}: NavigationButtonsProps) {
  return (
    <div class="navigation-buttons">
      {showBack && (
        <button type="button" class="button-pellmora-outline" onClick={notifyBack}>
          Back
        </button>
      )}
      {showContinue && (
        <BusyButton
          class="pm-btn"
          isBusy={isBusy}
          busyText={busyText}
          disabled={!enableContinue && !isBusy}
          onClick={notifyContinue}
        >
          {continueText}
        </BusyButton>
      )}
      {children}
    </div>
  )
}
