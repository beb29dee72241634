/**
 * For what took the place of the element that had the focus: goes on there, and not at the page's
 * top. Takes it neither from where the shopper is nor from another window.
 */
export function catchFocus(element: HTMLElement | null | undefined) {
  if (document.hasFocus() && document.activeElement === document.body)
    element?.focus({ preventScroll: true })
}
