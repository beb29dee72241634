import { safeUrl } from './safe-url'

/**
 * Opens another site in a new window. With "noopener" that site gets no access to our window, which it
 * could send to a fake shop. Browsers then open a new window even if one of that name is already open.
 */
export function openURL(url?: string, name?: string) {
  const address = safeUrl(url)
  if (address) window.open(address, name || '_blank', 'noopener')
}
