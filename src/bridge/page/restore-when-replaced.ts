/** Our elements that must stay in the merchant's page. */
const protectedElements: Element[] = []
/** Each original has its index in `originals` as this attribute. A copy has the same index. */
const INDEX_ATTRIBUTE = 'data-pellmora-own'

/**
 * Watches the page, and puts our element back when a script of the merchant's page has replaced it by a copy.
 * Page builders and plug-ins rewrite the whole page from its mark-up (`body.innerHTML += …`). The copies look
 * like our elements, but have no event listeners.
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
      // When an outer element is back, the elements inside it are back, too, and are skipped.
      for (const copy of [node, ...node.querySelectorAll(`[${INDEX_ATTRIBUTE}]`)]) {
        const original = protectedElements[Number(copy.getAttribute(INDEX_ATTRIBUTE) ?? -1)]
        if (original && !original.isConnected && copy.isConnected) copy.replaceWith(original)
      }
    }
}
