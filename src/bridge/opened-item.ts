import { getCurrentURL } from './page/page-address'

/**
 * Keeps an opened item, an event or a club, in the page's address, so that a reload or a shared link
 * opens it again, and in the history, from where the back button opens the one before.
 */
export function addUrlToHistory(
  provider: string,
  merchantId: string,
  paramName: string,
  argument: string | number,
) {
  const name = paramName.replace('_', '-')
  const address = getCurrentURL()
  const present = new RegExp(`([&?#!]${name}=)[^&?#]*`)
  const changed = present.test(address)
    ? address.replace(present, (_, start) => start + argument)
    : `${address}${address.includes('?') ? '&' : '?'}${name}=${argument}`
  const state = { [`pm_${paramName}`]: argument, pm_merchant_id: merchantId }
  history.pushState(state, provider, changed)
}
