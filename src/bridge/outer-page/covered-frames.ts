const COVERED_ATTRIBUTE = 'data-pellmora-covered'

/**
 * Marks the frame of one of our pages while a pop-up covers that page. On phones, a style sheet then hides
 * the shop's floating buttons, because they would lie over the buttons of the pop-up.
 */
export function markCovered(isCovered: unknown, page: Window) {
  const frames = [...document.querySelectorAll('iframe')]
  const frame = frames.find(({ contentWindow }) => contentWindow === page)
  frame?.toggleAttribute(COVERED_ATTRIBUTE, Boolean(isCovered))
  if (isCovered) frame?.addEventListener('load', removeMark, { once: true })
}

/** A page that has loaded again has no pop-up open. */
function removeMark({ currentTarget }: Event) {
  ;(currentTarget as Element).removeAttribute(COVERED_ATTRIBUTE)
}
