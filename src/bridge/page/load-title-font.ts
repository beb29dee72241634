import { inBackground } from '../../tools/in-background'
import { buildURL } from './document-head'

const TITLE_FONT = 'Pellmora Display'

/**
 * Loads the font of our titles into a merchant's page, unless the page already has it. Without the font,
 * titles are in Georgia.
 */
export function loadTitleFont(url = buildURL('fonts/pellmora-display.woff2')) {
  if (isTitleFontDeclared()) return
  const font = new FontFace(TITLE_FONT, `url("${url}")`)
  const add = () => {
    if (!isTitleFontDeclared()) document.fonts.add(font)
  }
  // A new font makes the browser lay out the whole page, so the font is added when the page is idle.
  // Safari has no `requestIdleCallback`.
  const whenIdle = globalThis.requestIdleCallback ?? setTimeout
  void inBackground(font.load().then(() => void whenIdle(add)))
}

/** Whether the page's own style sheet, or another widget, has declared the font. */
function isTitleFontDeclared() {
  return [...document.fonts].some(({ family }) => family.includes(TITLE_FONT))
}
