import { COLOR_SHEET_ID, color_scheme } from './color-scheme'

export { color_scheme }

const page = document
// The router of a single-page site may replace the whole body of the page, and with it our style sheet. Then
// this adds the style sheet again.
new MutationObserver(() => {
  const isMissing = !page.getElementById(COLOR_SHEET_ID) && page.querySelector('.pm-view')
  if (isMissing) color_scheme.update()
}).observe(page, { childList: true, subtree: true })
