import { orvix } from '../client/orvix'
import { FixedAriaLabelButton } from '../pieces/fixed-aria-label-button'
import { waitAtMost } from '../tools/wait-at-most'

/**
 * How long the window waits for the backend after a tap on "Allow cookies". Then it closes even without an
 * answer, because the tap would otherwise seem to have no effect.
 */
const ANSWER_TIMEOUT_MS = 3000

/**
 * The page in the small window that `openCookieApproval` opens. Some browsers allow our cookies in frames only
 * after a tap in a window of our site. After the tap, a request to the backend sets its cookies, and the
 * window closes.
 */
export function CookieApproval({ host }: { host: string }) {
  const approve = async () => {
    orvix().setAPIHostByOrigin(host)
    const address = `${orvix().getAPIHost()}/api/v1/cookie_status/enable`
    await waitAtMost(ANSWER_TIMEOUT_MS, fetch(address, { mode: 'no-cors', credentials: 'include' }))
    close()
  }
  return (
    <div class="cookie-warning">
      <p>Your browser wants to hear it from you here, too.</p>
      <FixedAriaLabelButton
        class="pm-btn"
        fixedAriaLabel="confirm-cookie-approval"
        onClick={approve}
      >
        Allow cookies
      </FixedAriaLabelButton>
    </div>
  )
}
