const FILL_PARENT_STYLE =
  'position: absolute; display: inherit; width: 100%; height: 100%; top: 0px; left: 0px;'

/**
 * Creates an element for a merchant's page. The class `pellmora-reset-all` protects it from the site's own
 * styles.
 */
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
