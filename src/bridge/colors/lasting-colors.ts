import { COLOR_SHEET_ID, color_scheme } from './color-scheme'

/**
 * The store's colours on a merchant's page. An app's router may replace the whole page, and our style
 * sheet in its footer: then the sheet is written again.
 */
export { color_scheme }

const page = document
new MutationObserver(() => {
  const isMissing = !page.getElementById(COLOR_SHEET_ID) && page.querySelector('.pm-view')
  if (isMissing) color_scheme.update()
}).observe(page, { childList: true, subtree: true })
