import { safeUrl } from '../tools/safe-url'

/** Opens an address outside, in the browser window of that name or else in a new one. */
export function openURL(url?: string, name?: string) {
  const address = safeUrl(url)
  // A window that has a name may be opened again, for which it has to stay known here.
  if (address) window.open(address, name || '_blank', name ? '' : 'noopener')
}
