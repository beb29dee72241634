import { pellmoraWidget } from '../pellmora-widget'

/**
 * A merchant's page, the phone app, or a widget page opened by itself; never a frame. Not asked of
 * `parent`: old pages have variables of that name, while nobody can replace `top`.
 */
export function isMainWindow(): boolean {
  return window.top === window
}

/**
 * Whether no page of ours is around this one. A merchant's page, which alone can sign on, is the
 * outermost also where somebody shows it in a frame, as the preview of a site builder does. So is the
 * phone app.
 */
export function isOutermost(): boolean {
  const { init, heardFromOutside } = pellmoraWidget
  return isMainWindow() || Boolean(init ?? heardFromOutside)
}
