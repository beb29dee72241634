/**
 * Makes screen readers announce an `h3` in a custom element as an `h2` if an `h1` of the page comes directly
 * before it. Otherwise the page would skip a heading level.
 */
export function fitHeadingLevel(heading: HTMLElement | null) {
  if (!heading || heading.closest('.pm-view')?.querySelector('h2')) return
  const above = [...document.querySelectorAll(':is(h1, h2):not(.pm-view *)')]
    .filter(other => other.compareDocumentPosition(heading) & Node.DOCUMENT_POSITION_FOLLOWING)
    .at(-1)
  if (above?.localName === 'h1') heading.setAttribute('aria-level', '2')
}
