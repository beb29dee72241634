/**
 * Returns the parent in which a view can cover the whole page. On a merchant's page that is a modal dialog of the
 * site, if one is open, like a quick view: browsers ignore taps on everything outside of it.
 */
export function findCoveringParent(): Element {
  // Browsers of early 2022 don't know `:modal`. Only inside `:is()` it is no error there.
  return document.querySelector(':is(dialog:modal)') ?? document.body
}
