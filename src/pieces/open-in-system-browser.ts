import { hasNativeShell } from '../tools/native-shell'
import { openURL } from '../tools/open-url'

/**
 * Opens a clicked link in the phone's browser if this page runs in the phone app, because the app can't open
 * new windows by itself.
 */
export function openInSystemBrowser(click: MouseEvent) {
  const { target } = click
  if (!hasNativeShell() || !(target instanceof HTMLAnchorElement)) return
  click.preventDefault()
  click.stopPropagation()
  openURL(target.href, '_system')
}
