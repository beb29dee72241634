import { pellmoraWidget } from '../pellmora-widget'

/**
 * Whether this window isn't in a frame. This compares `top` and not `parent`, because some old pages' scripts
 * replace `parent`. No script can replace `top`.
 */
export function isMainWindow(): boolean {
  return window.top === window
}

/**
 * Whether this is the outermost window with our code: a merchant's page or the phone app, even if
 * another page shows them in a frame, like the preview of a site builder.
 */
export function isOurTopWindow(): boolean {
  const { init, allowedFromParent } = pellmoraWidget
  return isMainWindow() || Boolean(init ?? allowedFromParent)
}
