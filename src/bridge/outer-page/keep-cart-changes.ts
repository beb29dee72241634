import type { RemoteMessage } from '../channel'
import { LEAVE_EVENT, LEFT_CHANGES_KEY, type LeftCartChanges } from '../left-cart-changes'
import { pellmoraWidget } from '../pellmora-widget'

/** Matches the JSON of calls that change what is in the cart. */
const CHANGE_PATTERN = /_(addTo|removeFrom)Cart_|"(ADD|REMOVE)_/

const isChange = (call: RemoteMessage) => CHANGE_PATTERN.test(JSON.stringify(call))

/**
 * A shopper can add a bottle and leave the page before its cart has started. This keeps such changes in the
 * site's storage. The next cart on the site takes them from there.
 */
export function keepCartChangesForNextPage() {
  addEventListener('pagehide', () => {
    const { cartMail: queue } = pellmoraWidget
    const waitingCalls = queue?.waitingCalls ?? []
    const requests = waitingCalls.filter(isChange).map(({ data }) => Object(data).inner_data)
    dispatchEvent(new CustomEvent(LEAVE_EVENT, { detail: requests }))
    if (!requests.length) return
    const changes: LeftCartChanges = { leftAt: Date.now(), requests }
    try {
      const earlier = localStorage[LEFT_CHANGES_KEY] ?? ''
      localStorage[LEFT_CHANGES_KEY] = `${earlier}${JSON.stringify(changes)}\n`
      // The browser can show this page again. Its cart must not get these changes a second time.
      if (queue) queue.waitingCalls = waitingCalls.filter(call => !isChange(call))
    } catch {
      // The browser refuses the storage, or it is full.
    }
  })
}
