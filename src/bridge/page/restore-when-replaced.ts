/** Our elements that must stay in the merchant's page. */
const protectedElements: Element[] = []
/** The attribute with an element's index in `protectedElements`. It finds the original of a copy. */
const INDEX_ATTRIBUTE = 'data-pellmora-own'

/**
 * Puts our element back into the merchant's page when a script has replaced it by a copy. Many scripts do
 * that by `body.innerHTML += …`. A copy looks like our element, but has no event listeners.
 */
export function restoreWhenReplaced(element: Element) {
  element.setAttribute(INDEX_ATTRIBUTE, String(protectedElements.push(element) - 1))
  if (protectedElements.length === 1)
    new MutationObserver(restoreElements).observe(document, WHOLE_PAGE)
}

const WHOLE_PAGE = { childList: true, subtree: true }

function restoreElements(records: MutationRecord[]) {
  if (protectedElements.every(({ isConnected }) => isConnected)) return
  for (const { addedNodes } of records)
    for (const node of addedNodes) {
      if (!(node instanceof Element)) continue
      for (const copy of [node, ...node.querySelectorAll(`[${INDEX_ATTRIBUTE}]`)]) {
        const original = protectedElements[Number(copy.getAttribute(INDEX_ATTRIBUTE) ?? -1)]
        if (original && !original.isConnected && copy.isConnected) copy.replaceWith(original)
      }
    }
}
