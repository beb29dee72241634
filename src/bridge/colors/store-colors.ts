import { pellmoraWidget } from '../pellmora-widget'
import { convertColorScheme } from './color-keys'
import { type ColorSchemeMap, DEFAULT_COLORS } from './default-colors'

declare module '../pellmora-widget' {
  interface SdkGlobal {
    /** The store's colours in this window. */
    colors?: ColorSchemeMap
  }
}

pellmoraWidget.colors ??= { ...DEFAULT_COLORS }
export const storeColors = pellmoraWidget.colors

/** Reads and changes the store's colours. The colours themselves are a `ColorSchemeMap`. */
export type ColorScheme = ReturnType<typeof createColorSchemeService>

/** Creates functions to read and change the store's colours. `show` shows the colours after each change. */
export function createColorSchemeService(show: () => void) {
  return {
    /** Changes the given colours, and shows them on the page. The other colours stay as they are. */
    update(colors?: Readonly<Record<string, unknown>> | null) {
      for (const [key, color] of Object.entries(colors ?? {})) {
        if (isColorKey(key)) {
          if (typeof color === 'string') storeColors[key] = color
        }
        // The backend's records of colours also have an id.
        else if (key !== 'id') console.error('Got an unknown color key', key)
      }
      show()
    },

    /** Changes colours that have the backend's names, like `main_color`, and shows them on the page. */
    updateFromConfig(colors?: object | null) {
      this.update(convertColorScheme(colors))
    },

    getColor(key: string): string | undefined {
      return isColorKey(key) ? storeColors[key] : undefined
    },

    getColorScheme(): ColorSchemeMap {
      return { ...storeColors }
    },

    /** Restores the default colours. The page keeps showing the old colours until the next `update`. */
    resetColorScheme() {
      Object.assign(storeColors, DEFAULT_COLORS)
    },
  }
}

function isColorKey(key: string): key is keyof ColorSchemeMap {
  return Object.hasOwn(DEFAULT_COLORS, key)
}
