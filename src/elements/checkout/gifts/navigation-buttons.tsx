/*
 * Renders the "Back" and "Continue" buttons of a wizard step, followed by any children. It keeps
 * no state: the caller decides what shows and what a click does.
 */
import type { ComponentChildren } from 'preact'
import { BusyButton } from '../busy-button'

interface NavigationButtonsProps {
  showBack?: boolean
  showContinue?: boolean
  /**
   * Without this, "Continue" is disabled, except during `isBusy`, when `BusyButton` alone decides
   * how to treat clicks.
   */
  enableContinue?: boolean
  continueText?: string
  isBusy?: boolean
  busyText?: string
  notifyBack?(): void
  notifyContinue?(): void
  children?: ComponentChildren
}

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
