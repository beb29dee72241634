import { addUrl } from './page/kept-routes'
import { getCurrentURL } from './page/page-address'

/**
 * Adds an opened event or wine club to the page's URL: "?event-id=7". So a reload or a shared link opens the
 * same event or club.
 */
export function addUrlToHistory(
  merchantId: string,
  /** "event_id" or "club_id". In the URL the parameter has a hyphen: "event-id". */
  paramName: string,
  /** The id of the event or club. */
  itemId: string | number,
  /** Whether to add the store's id to the URL. Sites with several stores need that. */
  addsStoreId?: boolean,
) {
  const address = withParam(getCurrentURL(), paramName.replace('_', '-'), itemId)
  const state = { [`pm_${paramName}`]: itemId, pm_merchant_id: merchantId }
  addUrl(state, addsStoreId ? withParam(address, 'merchant-id', merchantId) : address)
}

function withParam(address: string, name: string, value: string | number) {
  const present = new RegExp(`([&?#!]${name}=)[^&?#]*`)
  return present.test(address)
    ? address.replace(present, (_, start) => start + value)
    : `${address}${address.includes('?') ? '&' : '?'}${name}=${value}`
}
