const FILL_PARENT_STYLE =
  'position: absolute; display: inherit; width: 100%; height: 100%; top: 0px; left: 0px;'

/** Creates one of our elements for a merchant's page. Its class removes the styles of that page. */
export function createElement<Tag extends keyof HTMLElementTagNameMap>(
  tag: Tag,
  id: string,
  fillParent = false,
): HTMLElementTagNameMap[Tag] {
  const element = document.createElement(tag)
  element.id = id
  element.className = 'pellmora-reset-all'
  if (fillParent) element.style.cssText = FILL_PARENT_STYLE
  return element
}
