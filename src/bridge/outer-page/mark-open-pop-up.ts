import { findFrame } from './find-frame'

const OPEN_POP_UP_ATTRIBUTE = 'data-pellmora-covered'

/**
 * Marks a frame while a pop-up is open in it. On phones, our style sheet then hides our floating buttons on
 * the merchant's page, because they would cover the pop-up.
 */
export function markOpenPopUp(isOpen: unknown, page: Window) {
  const frame = findFrame(page)
  frame?.toggleAttribute(OPEN_POP_UP_ATTRIBUTE, Boolean(isOpen))
  if (isOpen) frame?.addEventListener('load', removeMark, { once: true })
}

/** Runs when the frame has loaded another page, which has no open pop-up. */
function removeMark({ currentTarget }: Event) {
  ;(currentTarget as Element).removeAttribute(OPEN_POP_UP_ATTRIBUTE)
}
