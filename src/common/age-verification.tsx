import { tracker } from '../bridge/analytics/analytics-dispatcher'
import { isBlank } from '../tools/is-blank'

interface AgeVerificationProps {
  /** The question, like "Are you over 21?". */
  header: string
  description?: string
  /** Called after a tap on "Yes" or "No". */
  onVerification(isAdult: boolean): void
}

/** Asks whether a visitor is old enough to buy alcohol. */
export function AgeVerification({ header, description, onVerification }: AgeVerificationProps) {
  const answer = (isAdult: boolean) => {
    tracker().trackEvent('age_verification', 'status', isAdult)
    onVerification(isAdult)
  }
  return (
    <div class="age-verification">
      {/* In a pop-up, the question gets the focus, so that no key press can answer it by accident. */}
      <h1 tabIndex={-1} data-autofocus>
        {header}
      </h1>
      {!isBlank(description) && <p>{description}</p>}
      <div class="age-verification-answers">
        <button type="button" class="button-stable" onClick={() => answer(false)}>
          No
        </button>
        <button
          type="button"
          class="pm-btn"
          aria-label="confirm-age-check"
          aria-labelledby="confirm-age-check"
          onClick={() => answer(true)}
        >
          <span id="confirm-age-check">Yes</span>
        </button>
      </div>
    </div>
  )
}
