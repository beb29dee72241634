import { createColorSheet } from './color-scheme-sheet'
import { createColorSchemeService, storeColors } from './store-colors'

/** The last style sheet, and the colours from which it was written. */
let lastSheet = { key: '', sheet: '' }

/** The store's colours in this window. Each update writes the style sheet that shows them. */
export const color_scheme = createColorSchemeService(() => {
  const style = ensureStyleElement()
  const key = Object.values(storeColors).join('\n')
  // Pages set the same colours several times. Each new sheet would make the browser restyle the page.
  if (key !== lastSheet.key) lastSheet = { key, sheet: createColorSheet(storeColors) }
  if (style.textContent !== lastSheet.sheet) style.textContent = lastSheet.sheet
})

export const COLOR_SHEET_ID = 'pellmora-color-scheme'

let styleElement: HTMLElement | undefined

/**
 * Returns our style element, and adds it to the page if it is missing. In the footer it comes after the
 * page's own style sheets, so its rules win.
 */
function ensureStyleElement() {
  styleElement =
    document.getElementById(COLOR_SHEET_ID) ?? styleElement ?? document.createElement('style')
  styleElement.id = COLOR_SHEET_ID
  if (!styleElement.isConnected)
    (document.querySelector('footer') ?? addHiddenFooter()).append(styleElement)
  return styleElement
}

/** Adds a hidden footer. If it were visible, the site's own styles could give it a height and a colour. */
function addHiddenFooter() {
  const footer = document.body.appendChild(document.createElement('footer'))
  footer.style.display = 'none'
  return footer
}
