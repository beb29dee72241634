/**
 * A page of ours tells whether a pop-up covers it. The sheet of the shop's buttons knows its frame by this
 * mark: on phones that pop-up's own buttons are where those stand.
 */
export function markCovered(isCovered: unknown, page: Window) {
  const frames = [...document.querySelectorAll('iframe')]
  const frame = frames.find(({ contentWindow }) => contentWindow === page)
  if (!frame) return
  const mark = (isCovered: boolean) => frame.toggleAttribute('data-pellmora-covered', isCovered)
  mark(Boolean(isCovered))
  // One that starts anew has lost what covered it.
  frame.addEventListener('load', () => mark(false), { once: true })
}
