/**
 * For a heading of the third level in an element that merchants place themselves: where it would come right
 * below a page's first level, it is heard as one of the second. In lists of ours it has one above it.
 */
export function fitHeadingLevel(heading: HTMLElement | null) {
  if (!heading || heading.closest('.pm-view')?.querySelector('h2')) return
  const above = [...document.querySelectorAll(':is(h1, h2):not(.pm-view *)')]
    .filter(other => other.compareDocumentPosition(heading) & Node.DOCUMENT_POSITION_FOLLOWING)
    .at(-1)
  if (above?.localName === 'h1') heading.setAttribute('aria-level', '2')
}
