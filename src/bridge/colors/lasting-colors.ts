import { COLOR_SHEET_ID, color_scheme } from './color-scheme'

/**
 * The store's colours on a merchant's page. If the merchant's site is a single-page app, its router may
 * replace the whole body, and with it our style sheet. Then the style sheet is added again.
 */
export { color_scheme }

const page = document
new MutationObserver(() => {
  const isMissing = !page.getElementById(COLOR_SHEET_ID) && page.querySelector('.pm-view')
  if (isMissing) color_scheme.update()
}).observe(page, { childList: true, subtree: true })
