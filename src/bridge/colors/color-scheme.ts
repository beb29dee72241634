import { colorSheet } from './color-scheme-sheet'
import { createColorScheme, storeColors } from './store-colors'

let written = { key: '', sheet: '' }

/** The store's colours of this window, and the style sheet that shows them. */
export const color_scheme = createColorScheme(() => {
  const style = sheetElement()
  const key = Object.values(storeColors).join('\n')
  // Pages get their colours more than once, and a new sheet makes a browser style all anew.
  if (key !== written.key) written = { key, sheet: colorSheet(storeColors) }
  if (style.textContent !== written.sheet) style.textContent = written.sheet
})

export const COLOR_SHEET = 'pellmora-color-scheme'

let sheet: HTMLElement | undefined

/** In the footer the sheet stands behind the page's own sheets and wins over them. */
function sheetElement() {
  sheet = document.getElementById(COLOR_SHEET) ?? sheet ?? document.createElement('style')
  sheet.id = COLOR_SHEET
  if (!sheet.isConnected) (document.querySelector('footer') ?? emptyFooter()).append(sheet)
  return sheet
}

/** A site may give each footer of its pages a height and a colour. */
function emptyFooter() {
  const footer = document.body.appendChild(document.createElement('footer'))
  footer.style.display = 'none'
  return footer
}
