import { pellmoraWidget } from '../pellmora-widget'

/** Whether this window isn't in a frame. Scripts of some old pages replace `parent`, so this reads `top`. */
export function isMainWindow(): boolean {
  return window.top === window
}

/**
 * Whether this is the outermost window with our code: a merchant's page, or the phone app. A site builder may
 * show either in a frame, as a preview. So `isMainWindow` can be false there.
 */
export function isOurOutermostWindow(): boolean {
  const { init, allowedParentMessages } = pellmoraWidget
  return isMainWindow() || Boolean(init ?? allowedParentMessages)
}
