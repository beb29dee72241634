/** A merchant's page, the phone app, or a widget page opened by itself; never a frame. */
export function isMainWindow(): boolean {
  return window.parent === window
}
