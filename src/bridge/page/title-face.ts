import { inBackground } from '../../tools/in-background'
import { buildURL } from './document-head'

const FACE = 'Pellmora Display'

/**
 * Gives a merchant's page the face of our titles, unless its own sheet has it. For one more face a browser lays
 * out all texts of a page again, so it comes when it is there and the page rests. Until then, and where a
 * site's policy keeps it away, titles are in Georgia.
 */
export function bringTitleFace(url = buildURL('fonts/pellmora-display.woff2')) {
  if (hasFace()) return
  const face = new FontFace(FACE, `url("${url}")`)
  const add = () => {
    if (!hasFace()) document.fonts.add(face)
  }
  // Safari can't tell when a page rests.
  const atRest = globalThis.requestIdleCallback ?? setTimeout
  void inBackground(face.load().then(() => void atRest(add)))
}

/** Another part of ours may have brought it. */
function hasFace() {
  return [...document.fonts].some(({ family }) => family.includes(FACE))
}
