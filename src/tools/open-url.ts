import { safeUrl } from './safe-url'

/**
 * Opens another site in a new window. "noopener" gives that site no access to our window: otherwise the site
 * could replace our shop by a fake one.
 */
export function openURL(url?: string, name?: string) {
  const checkedUrl = safeUrl(url)
  if (checkedUrl) window.open(checkedUrl, name || '_blank', 'noopener')
}
