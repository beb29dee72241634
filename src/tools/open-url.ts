import { safeUrl } from './safe-url'

/**
 * Opens another site in a new window. "noopener" gives that site no access to our window: otherwise the site
 * could replace our shop by a fake one. Because of "noopener", browsers open a new window even if a window
 * with this name is already open.
 */
export function openURL(url?: string, name?: string) {
  const address = safeUrl(url)
  if (address) window.open(address, name || '_blank', 'noopener')
}
