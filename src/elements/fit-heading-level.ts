/**
 * For an `h3` in an element that merchants place themselves. If the heading before it on the page is an `h1`,
 * screen readers announce the `h3` as an `h2`, so that no level is skipped. In our own lists an `h2` comes
 * first, and nothing has to change.
 */
export function fitHeadingLevel(heading: HTMLElement | null) {
  if (!heading || heading.closest('.pm-view')?.querySelector('h2')) return
  const above = [...document.querySelectorAll(':is(h1, h2):not(.pm-view *)')]
    .filter(other => other.compareDocumentPosition(heading) & Node.DOCUMENT_POSITION_FOLLOWING)
    .at(-1)
  if (above?.localName === 'h1') heading.setAttribute('aria-level', '2')
}
