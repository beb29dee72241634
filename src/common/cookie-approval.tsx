import { orvix } from '../client/orvix'
import { NamedButton } from '../pieces/named-button'
import { withTimeout } from '../tools/with-timeout'

/** The shopper sees nothing happen meanwhile, in ms. */
const PATIENCE = 3000

/**
 * Stands in a window of its own, and closes it. The tap on this site is what browsers want to have seen;
 * the visit to the backend brings its cookies, which nobody could set before.
 */
export function CookieApproval({ host }: { host: string }) {
  const approve = async () => {
    orvix().setAPIHostByOrigin(host)
    const address = `${orvix().getAPIHost()}/api/v1/cookie_status/enable`
    await withTimeout(PATIENCE, fetch(address, { mode: 'no-cors', credentials: 'include' }))
    close()
  }
  return (
    <div class="cookie-warning">
      <p>Your browser wants to hear it from you here, too.</p>
      <NamedButton class="pm-btn" label="confirm-cookie-approval" onClick={approve}>
        Allow cookies
      </NamedButton>
    </div>
  )
}
