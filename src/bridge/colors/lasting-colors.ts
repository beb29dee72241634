import { COLOR_SHEET, color_scheme } from './color-scheme'

/**
 * The same for merchants' pages, whose routers may build the next page with a new footer: what is ours there
 * keeps its colours.
 */
export { color_scheme }

const page = document
new MutationObserver(() => {
  const isLost = !page.getElementById(COLOR_SHEET) && page.querySelector('.pm-view')
  if (isLost) color_scheme.update()
}).observe(page, { childList: true, subtree: true })
