import { openURL } from '../../../tools/open-url'
import { settings } from '../../../tools/settings'
import { currentStore } from '../current-store'
import { nativeShell } from './native-shell-service'

/**
 * From now on, links with `target="_blank"` open in the phone's browser, and links to a map in the phone's
 * navigation app. The native shell itself ignores taps on these links.
 */
export function catchTapsOnOutsideLinks() {
  document.addEventListener('click', event => {
    const link = (event.target as Element).closest?.<HTMLAnchorElement>('a[target="_blank"]')
    if (!link || event.defaultPrevented) return
    event.preventDefault()
    const { href } = link
    const isMap = href.startsWith(settings.mapSearch)
    const isOpening =
      isMap && openNavigationApp(decodeURIComponent(href.slice(settings.mapSearch.length)))
    if (!isOpening) openURL(href, '_system')
  })
}

/** Returns undefined if the native shell can't open a navigation app. */
export function openNavigationApp(address: string) {
  const destinationName = currentStore().merchant.name ?? ''
  return nativeShell().openMap(address, { destinationName, startName: 'Your location' })
}
