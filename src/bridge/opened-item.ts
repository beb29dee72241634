import { getCurrentURL } from './page/page-address'

/**
 * Adds an opened event or wine club to the page's address and to the browser's history. A reload or a
 * shared link then opens the item again, and the back button returns to what was open before.
 */
export function addUrlToHistory(
  /** The title of the history entry, which browsers ignore: "Event". */
  provider: string,
  merchantId: string,
  /** "event_id". In the address it is "event-id". */
  paramName: string,
  /** The item's id. */
  argument: string | number,
  /** Whether to add the store's id to the address, as sites with several stores need. */
  namesStore?: boolean,
) {
  const address = withParam(getCurrentURL(), paramName.replace('_', '-'), argument)
  const state = { [`pm_${paramName}`]: argument, pm_merchant_id: merchantId }
  history.pushState(
    state,
    provider,
    namesStore ? withParam(address, 'merchant-id', merchantId) : address,
  )
}

function withParam(address: string, name: string, value: string | number) {
  const present = new RegExp(`([&?#!]${name}=)[^&?#]*`)
  return present.test(address)
    ? address.replace(present, (_, start) => start + value)
    : `${address}${address.includes('?') ? '&' : '?'}${name}=${value}`
}
