import { hasNativeShell } from '../tools/native-shell'
import { openURL } from '../tools/open-url'

/** In a browser links open a window of their own by themselves; a phone's shell needs to be told. */
export function openInSystemBrowser(click: MouseEvent) {
  const { target } = click
  if (!hasNativeShell() || !(target instanceof HTMLAnchorElement)) return
  click.preventDefault()
  click.stopPropagation()
  openURL(target.href, '_system')
}
