import { COLOR_SHEET, color_scheme } from '../bridge/colors/color-scheme'

/** So long, in ms, the merchant's page around a frame may take to send the store's colours. */
const PATIENCE = 1000

/**
 * Shows a page in a frame as soon as it has its colours. Before that it would look like another shop's,
 * and a dark store's page would flash in white. What is on it can have the focus already.
 */
export function showOnceColored(page: HTMLElement) {
  page.style.opacity = '0'
  const sheet = new MutationObserver(() => {
    sheet.disconnect()
    clearTimeout(patience)
    page.style.opacity = ''
  })
  sheet.observe(document.getElementById(COLOR_SHEET)!, { childList: true })
  const patience = setTimeout(() => color_scheme.update(), PATIENCE)
}
