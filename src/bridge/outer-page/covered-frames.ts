const MARK = 'data-pellmora-covered'

/**
 * Marks the frame of a page of ours while a pop-up covers that page. The style sheet of the shop's
 * buttons then hides them on phones, where they would lie over the pop-up's own buttons.
 */
export function markCovered(isCovered: unknown, page: Window) {
  const frames = [...document.querySelectorAll('iframe')]
  const frame = frames.find(({ contentWindow }) => contentWindow === page)
  frame?.toggleAttribute(MARK, Boolean(isCovered))
  if (isCovered) frame?.addEventListener('load', removeMark, { once: true })
}

/** A page that has loaded again has no pop-up open. */
function removeMark({ currentTarget }: Event) {
  ;(currentTarget as Element).removeAttribute(MARK)
}
