import type { ComponentChildren } from 'preact'
import { BusyButton } from '../busy-button'

interface NavigationButtonsProps {
  showBack?: boolean
  showContinue?: boolean
  enableContinue?: boolean
  continueText?: string
  /** What the last tap asked for is under way. */
  isBusy?: boolean
  /** What it is called then, where a spinner says too little. */
  busyText?: string
  notifyBack?(): void
  notifyContinue?(): void
  /** What has to be done before anything else. */
  children?: ComponentChildren
}

/** The ways on from a step. */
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
