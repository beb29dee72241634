import { focusWhenUncovered } from '../pieces/layer'

/** Whoever goes on by keyboard or by ear begins at the top of the new screen. */
export function focusHeading() {
  const headings = document.querySelectorAll<HTMLElement>('h1, h2')
  const heading = [...headings].find(one => one.textContent && !one.closest('[hidden]'))
  // The merchant's page around us keeps its focus.
  if (!heading || !document.hasFocus()) return
  heading.tabIndex = -1
  focusWhenUncovered(heading)
}
