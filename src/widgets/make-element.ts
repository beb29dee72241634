/**
 * Builds an element from its properties and children; strings in `content` become text nodes, not
 * parsed HTML.
 */
export function makeElement<Tag extends keyof HTMLElementTagNameMap>(
  tag: Tag,
  fields: Partial<HTMLElementTagNameMap[Tag]>,
  ...content: (string | Element)[]
) {
  const element = Object.assign(document.createElement(tag), fields)
  // Set after `fields`, so that a button inside a form never submits it.
  if (element instanceof HTMLButtonElement) element.type = 'button'
  element.append(...content)
  return element
}
