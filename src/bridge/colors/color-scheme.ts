import { pellmoraWidget } from '../pellmora-widget'
import { convertColorScheme } from './color-keys'
import { type ColorSchemeMap, colorSheet, DEFAULT_COLORS } from './color-scheme-sheet'

declare module '../pellmora-widget' {
  interface PellmoraWidget {
    /** The store's colours in this window. */
    colors?: ColorSchemeMap
  }
}

pellmoraWidget.colors ??= { ...DEFAULT_COLORS }
const current = pellmoraWidget.colors
let written = { key: '', sheet: '' }

/** The store's colours of this window, and the style sheet that shows them. */
export const color_scheme = {
  /** Takes the given colours, keeps the others, and writes the sheet anew. */
  update(colors?: Readonly<Record<string, unknown>> | null) {
    const style = sheetElement()
    for (const [key, color] of Object.entries(colors ?? {})) {
      if (isColorKey(key)) {
        // What is no text counts as not given.
        if (typeof color === 'string') current[key] = color
      }
      // Configuration records carry their own id beside the colours.
      else if (key !== 'id') console.error('Got an unknown color key', key)
    }
    const key = Object.values(current).join('\n')
    // Pages get their colours more than once, and a new sheet makes a browser style all anew.
    if (key !== written.key) written = { key, sheet: colorSheet(current) }
    if (style.textContent !== written.sheet) style.textContent = written.sheet
  },

  updateFromConfig(colors?: object | null) {
    this.update(convertColorScheme(colors))
  },

  getColor(key: string): string | undefined {
    return isColorKey(key) ? current[key] : undefined
  },

  getColorScheme(): ColorSchemeMap {
    return { ...current }
  },

  /** The page keeps showing the old colours until the next update. */
  resetColorScheme() {
    Object.assign(current, DEFAULT_COLORS)
  },
}

function isColorKey(key: string): key is keyof ColorSchemeMap {
  return Object.hasOwn(DEFAULT_COLORS, key)
}

export const COLOR_SHEET = 'pellmora-color-scheme'

/** In the footer the sheet stands behind the page's own sheets and wins over them. */
function sheetElement() {
  const found = document.getElementById(COLOR_SHEET)
  if (found) return found
  const footer =
    document.querySelector('footer') ?? document.body.appendChild(document.createElement('footer'))
  const style = document.createElement('style')
  style.id = COLOR_SHEET
  return footer.appendChild(style)
}
