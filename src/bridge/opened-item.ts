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
  /** Whether a link has to say whose it is: the site has several stores. */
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
