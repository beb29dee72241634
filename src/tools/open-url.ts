import { safeUrl } from './safe-url'

/**
 * Opens an address outside. Its page must keep no hold on ours, with which it could lead the shopper
 * to a false one; so browsers open a new window each time, also under a name that was there before.
 */
export function openURL(url?: string, name?: string) {
  const address = safeUrl(url)
  if (address) window.open(address, name || '_blank', 'noopener')
}
