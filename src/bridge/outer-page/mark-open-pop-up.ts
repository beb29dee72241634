import { channel } from '../channel'
import { findFrame } from './find-frame'

const OPEN_POP_UP_ATTRIBUTE = 'data-pellmora-covered'

export function hasOpenPopUp(frame: Element) {
  return frame.hasAttribute(OPEN_POP_UP_ATTRIBUTE)
}

/**
 * Marks a frame while a pop-up is open in it. On phones, our style sheet then hides our floating buttons on
 * the merchant's page, because they would cover the pop-up.
 */
export function markOpenPopUp(isOpen: unknown, page: Window) {
  findFrame(page)?.toggleAttribute(OPEN_POP_UP_ATTRIBUTE, Boolean(isOpen))
}

// A page that has loaded again in its frame has lost its pop-ups, and reports at its start that no layer is open.
// The frame's `load` event doesn't tell that: it also comes after a step back, when the same page shows another route.
channel().addListener('openLayers', (count, page) => {
  if (!count) markOpenPopUp(false, page)
})
