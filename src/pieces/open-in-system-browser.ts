import { hasNativeShell } from '../tools/native-shell'
import { openURL } from '../tools/open-url'

/** In the phone app, opens a clicked link in the phone's browser: the app itself can't open new windows. */
export function openInSystemBrowser(click: MouseEvent) {
  const { target } = click
  if (!hasNativeShell() || !(target instanceof HTMLAnchorElement)) return
  click.preventDefault()
  click.stopPropagation()
  openURL(target.href, '_system')
}
