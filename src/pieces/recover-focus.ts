/**
 * For what took the place of the element that had the focus: goes on there, and not at the page's
 * top. Takes it neither from where the shopper is nor from another window.
 */
export function recoverFocus(element: HTMLElement | null | undefined) {
  const { activeElement } = document
  // Browsers take it from what was just hidden a little later.
  const isLost = activeElement === document.body || activeElement?.closest('[inert]')
  if (document.hasFocus() && isLost) element?.focus({ preventScroll: true })
}

/** The same where a whole part of a page has changed: it begins at its title. */
export function recoverFocusIn(place: Element | null | undefined) {
  const title = place?.querySelector<HTMLElement>('h1, h2')
  if (!title) return
  title.tabIndex = -1
  recoverFocus(title)
}
