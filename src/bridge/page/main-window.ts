import { pellmoraWidget } from '../pellmora-widget'

/**
 * Whether this window isn't in a frame. This compares `top` and not `parent`, because some old pages' scripts
 * replace `parent`. No script can replace `top`.
 */
export function isMainWindow(): boolean {
  return window.top === window
}

/**
 * Whether no window around this one has our code. This is so on a merchant's page and in the phone app, even
 * if a site builder shows them in a frame, as a preview.
 */
export function isOurTopWindow(): boolean {
  const { init, allowedParentMessages } = pellmoraWidget
  return isMainWindow() || Boolean(init ?? allowedParentMessages)
}
