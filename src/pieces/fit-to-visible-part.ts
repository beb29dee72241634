import { isMainWindow } from '../bridge/page/main-window'
import '../tools/late-scripts'
import { inBackground } from '../tools/in-background'

/** Loads late, because only pages in frames need it: the phone app has no room for it. */
export const loadVisiblePart = () => import('./visible-part')

/**
 * Keeps a pop-up, a modal or a toast within the part of this frame that the shopper sees. A frame can be as
 * high as its whole content, and most of it is then outside the screen.
 */
export function fitToVisiblePart(view: HTMLElement) {
  if (!isMainWindow()) inBackground(loadVisiblePart().then(({ fitView }) => fitView(view)))
}

/** Loads what pop-ups in a frame need when the shopper's finger or pointer comes to the frame, before a tap. */
export function prepareForPopUps() {
  addEventListener('pointerover', () => inBackground(loadVisiblePart()), {
    capture: true,
    once: true,
    passive: true,
  })
}
