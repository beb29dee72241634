const MARK = 'data-pellmora-own'
const own: Element[] = []

/**
 * Page builders and plug-ins write a page anew from its mark-up (`body.innerHTML += …`), also from one
 * that they have kept for a while. What stands there then looks like ours and does nothing: ours takes
 * its place again.
 */
export function replaceCopiesOf(element: Element) {
  element.setAttribute(MARK, String(own.push(element) - 1))
  if (own.length === 1) new MutationObserver(replaceCopies).observe(document, ANYWHERE)
}

const ANYWHERE = { childList: true, subtree: true }

function replaceCopies(records: MutationRecord[]) {
  if (own.every(({ isConnected }) => isConnected)) return
  for (const { addedNodes } of records)
    for (const node of addedNodes) {
      if (!(node instanceof Element)) continue
      // An outer one brings back what is in it.
      for (const copy of [node, ...node.querySelectorAll(`[${MARK}]`)]) {
        const original = own[Number(copy.getAttribute(MARK) ?? -1)]
        if (original && !original.isConnected && copy.isConnected) copy.replaceWith(original)
      }
    }
}
