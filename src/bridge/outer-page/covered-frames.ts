const MARK = 'data-pellmora-covered'

/**
 * A page of ours tells whether a pop-up covers it. The sheet of the shop's buttons knows its frame by this
 * mark: on phones that pop-up's own buttons are where those stand.
 */
export function markCovered(isCovered: unknown, page: Window) {
  const frames = [...document.querySelectorAll('iframe')]
  const frame = frames.find(({ contentWindow }) => contentWindow === page)
  frame?.toggleAttribute(MARK, Boolean(isCovered))
  if (isCovered) frame?.addEventListener('load', startsAnew, { once: true })
}

/** One that starts anew has lost what covered it. */
function startsAnew({ currentTarget }: Event) {
  ;(currentTarget as Element).removeAttribute(MARK)
}
