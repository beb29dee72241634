/**
 * A merchant's page, the phone app, or a widget page opened by itself; never a frame. Not asked of
 * `parent`: old pages have variables of that name, while nobody can replace `top`.
 */
export function isMainWindow(): boolean {
  return window.top === window
}
