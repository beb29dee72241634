import { COLOR_SHEET_ID, color_scheme } from '../bridge/colors/color-scheme'

/** Timeout in ms for the store's colours. After that the page shows in the usual colours. */
const COLORS_TIMEOUT_MS = 1000

/**
 * Keeps a page in a frame invisible until the merchant's page has sent the store's colours. Otherwise a page
 * with dark colours would be white at first. The page is transparent and not `hidden`, so that it can already
 * have the focus.
 */
export function hideUntilColored(page: HTMLElement) {
  page.style.opacity = '0'
  const observer = new MutationObserver(() => {
    observer.disconnect()
    clearTimeout(timer)
    page.style.opacity = ''
  })
  observer.observe(document.getElementById(COLOR_SHEET_ID)!, { childList: true })
  const timer = setTimeout(() => color_scheme.update(), COLORS_TIMEOUT_MS)
}
