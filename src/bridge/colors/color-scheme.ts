import { createColorSheet } from './color-scheme-sheet'
import { createColorSchemeService, storeColors } from './store-colors'

/** The last style sheet, and the colours from which it was written. */
let lastSheet = { key: '', sheet: '' }

/** The store's colours in this window. Each update writes the style sheet that shows them. */
export const color_scheme = createColorSchemeService(() => {
  const style = ensureStyleElement()
  const key = Object.values(storeColors).join('\n')
  // Pages set the same colours several times, and each new sheet makes the browser restyle the page.
  if (key !== lastSheet.key) lastSheet = { key, sheet: createColorSheet(storeColors) }
  if (style.textContent !== lastSheet.sheet) style.textContent = lastSheet.sheet
})

export const COLOR_SHEET_ID = 'pellmora-color-scheme'

let styleElement: HTMLElement | undefined

/**
 * Returns our style element, and adds it to the page if it is missing. It stands in the page's footer: there
 * it comes after the page's own style sheets, and wins.
 */
function ensureStyleElement() {
  styleElement =
    document.getElementById(COLOR_SHEET_ID) ?? styleElement ?? document.createElement('style')
  styleElement.id = COLOR_SHEET_ID
  if (!styleElement.isConnected)
    (document.querySelector('footer') ?? addHiddenFooter()).append(styleElement)
  return styleElement
}

/** The new footer is hidden, because the site's own styles may give every footer a height and a colour. */
function addHiddenFooter() {
  const footer = document.body.appendChild(document.createElement('footer'))
  footer.style.display = 'none'
  return footer
}
