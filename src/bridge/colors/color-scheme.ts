import { colorSheet } from './color-scheme-sheet'
import { createColorScheme, storeColors } from './store-colors'

let latest = { key: '', sheet: '' }

/** The store's colours in this window. Each update writes the style sheet that shows them. */
export const color_scheme = createColorScheme(() => {
  const style = sheetElement()
  const key = Object.values(storeColors).join('\n')
  // Pages set the same colours several times, and each new sheet makes the browser restyle the page.
  if (key !== latest.key) latest = { key, sheet: colorSheet(storeColors) }
  if (style.textContent !== latest.sheet) style.textContent = latest.sheet
})

export const COLOR_SHEET = 'pellmora-color-scheme'

let sheet: HTMLElement | undefined

/**
 * Our style element. It is in the page's footer: there it comes after the page's own style sheets, and wins.
 */
function sheetElement() {
  sheet = document.getElementById(COLOR_SHEET) ?? sheet ?? document.createElement('style')
  sheet.id = COLOR_SHEET
  if (!sheet.isConnected) (document.querySelector('footer') ?? emptyFooter()).append(sheet)
  return sheet
}

/**
 * Adds an empty footer to a page without one. It is hidden, because the site's own styles may give every
 * footer a height and a colour.
 */
function emptyFooter() {
  const footer = document.body.appendChild(document.createElement('footer'))
  footer.style.display = 'none'
  return footer
}
