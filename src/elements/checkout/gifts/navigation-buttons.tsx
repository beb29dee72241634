import type { ComponentChildren } from 'preact'
import { BusyButton } from '../busy-button'

interface NavigationButtonsProps {
  showBack?: boolean
  showContinue?: boolean
  enableContinue?: boolean
  continueText?: string
  /** Whether the "Continue" button ignores taps, and shows `busyText` or else a spinner. */
  isBusy?: boolean
  busyText?: string
  /** Called after a tap on "Back". */
  notifyBack?(): void
  /** Called after a tap on "Continue", even if `continueText` gives this button another text. */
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
