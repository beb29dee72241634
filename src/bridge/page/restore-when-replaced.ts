import { pellmoraWidget } from '../pellmora-widget'
import { generateUniqueId } from '../unique-id'

/**
 * Our elements that must stay in the merchant's page, by their ids. The page can have several scripts with this
 * code, so the ids must differ between scripts, too.
 */
const protectedElements = new Map<string, Element>()
/** The attribute with an element's id in `protectedElements`. It finds the original of a copy. */
const ID_ATTRIBUTE = 'data-pellmora-own'

/**
 * Puts our element back into the merchant's page when a script has replaced it by a copy. Many scripts do
 * that by `body.innerHTML += …`. A copy looks like our element, but has no event listeners.
 *
 * Some sites show their next page by replacing the whole body. An element that was directly in the old body,
 * like the cart's panel or its button, then moves to the new one.
 */
export function restoreWhenReplaced(element: Element) {
  const id = generateUniqueId()
  element.setAttribute(ID_ATTRIBUTE, id)
  protectedElements.set(id, element)
  if (protectedElements.size === 1)
    new MutationObserver(restoreElements).observe(document, WHOLE_PAGE)
}

const WHOLE_PAGE = { childList: true, subtree: true }

function restoreElements(records: MutationRecord[]) {
  if ([...protectedElements.values()].every(({ isConnected }) => isConnected)) return
  for (const { addedNodes } of records)
    for (const node of addedNodes) {
      if (!(node instanceof Element)) continue
      for (const copy of [node, ...node.querySelectorAll(`[${ID_ATTRIBUTE}]`)]) {
        const original = protectedElements.get(copy.getAttribute(ID_ATTRIBUTE) ?? '')
        if (original && !original.isConnected && copy.isConnected) copy.replaceWith(original)
      }
    }
  const removed = records
    .flatMap(({ removedNodes }) => [...removedNodes])
    .flatMap(node => (node.nodeName === 'BODY' ? [...node.childNodes] : node))
  // Only a new body removes the hidden SDK frame. A button that the site removes by itself stays away.
  if (removed.includes(pellmoraWidget.iframe?.container as Node))
    for (const element of protectedElements.values())
      if (!element.isConnected && removed.includes(element)) document.body.append(element)
}
