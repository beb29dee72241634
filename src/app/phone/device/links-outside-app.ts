import { openURL } from '../../../tools/open-url'
import { settings } from '../../../tools/settings'
import { currentStore } from '../store-in-app'
import { nativeShell } from './native-shell-service'

/**
 * In a phone's shell no link opens a window by itself. One to a map shows the way there, in the app
 * that the shopper drives by.
 */
export function openLinksOutsideApp() {
  document.addEventListener('click', event => {
    const link = (event.target as Element).closest?.<HTMLAnchorElement>('a[target="_blank"]')
    if (!link || event.defaultPrevented) return
    event.preventDefault()
    const { href } = link
    const isMap = href.startsWith(settings.mapSearch)
    const shown = isMap && showRoute(decodeURIComponent(href.slice(settings.mapSearch.length)))
    if (!shown) openURL(href, '_system')
  })
}

/** Answers nothing where there is no such app. */
export function showRoute(address: string) {
  const destinationName = currentStore().merchant.name ?? ''
  return nativeShell().openMap(address, { destinationName, startName: 'Your location' })
}
