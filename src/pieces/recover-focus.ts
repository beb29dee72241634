/**
 * Focuses an element that has replaced the focused one. Otherwise keyboard users would start again at the
 * page's top. Does nothing if the focus is elsewhere on the page or in another window.
 */
export function recoverFocus(element: HTMLElement | null | undefined) {
  const { activeElement } = document
  // An element that has just become inert keeps the focus for a moment.
  const isLost = activeElement === document.body || activeElement?.closest('[inert]')
  if (document.hasFocus() && isLost) element?.focus({ preventScroll: true })
}

/** Focuses the title in `container`, if the focused element was removed with the former content. */
export function recoverFocusIn(container: Element | null | undefined) {
  const title = container?.querySelector<HTMLElement>('h1, h2')
  if (!title) return
  title.tabIndex = -1
  recoverFocus(title)
}
