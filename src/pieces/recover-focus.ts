/**
 * Focuses the element that replaces the one with the focus: otherwise keyboard users would start again at the
 * page's top. Does nothing if the focus is elsewhere on the page or in another window.
 */
export function recoverFocus(element: HTMLElement | null | undefined) {
  const { activeElement } = document
  // An element that has just become inert keeps the focus for a moment.
  const isLost = activeElement === document.body || activeElement?.closest('[inert]')
  if (document.hasFocus() && isLost) element?.focus({ preventScroll: true })
}

/** The same after a whole part of a page was replaced: focuses the new part's title. */
export function recoverFocusIn(container: Element | null | undefined) {
  const title = container?.querySelector<HTMLElement>('h1, h2')
  if (!title) return
  title.tabIndex = -1
  recoverFocus(title)
}
