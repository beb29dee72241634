import { focusAfterLayersClose } from '../pieces/layer'

/** Moves the focus to the heading of a new screen, for shoppers with a keyboard or a screen reader. */
export function focusHeading() {
  const headings = document.querySelectorAll<HTMLElement>('h1, h2')
  const heading = [...headings].find(element => element.textContent && !element.closest('[hidden]'))
  // If the focus is on the merchant's page around this frame, it stays there.
  if (!heading || !document.hasFocus()) return
  heading.tabIndex = -1
  focusAfterLayersClose(heading)
}
