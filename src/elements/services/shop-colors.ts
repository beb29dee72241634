import { type ColorSchemeMap, DEFAULT_COLORS } from '../../bridge/colors/default-colors'
import { lateColorScheme } from '../../bridge/colors/late-color-scheme'
import { pellmoraWidget } from '../../bridge/pellmora-widget'

declare module '../../bridge/pellmora-widget' {
  interface PellmoraWidget {
    /** Gives the shop's colours to elements in the page's own mark-up. */
    colorElements?(colors?: ColorSchemeMap): void
  }
}

/**
 * Elements that a merchant has placed get the colours of the shop on the same page. A colour that the page
 * has set itself stays, also if the page has set it long before the shop's colours are known.
 */
export function followShopColors() {
  let lastShopColors: Readonly<Record<string, string>> = DEFAULT_COLORS
  pellmoraWidget.colorElements = colors => {
    if (!colors) return
    const isUnchangedByPage = ([key]: [string, string]) =>
      lateColorScheme.getColor(key) === lastShopColors[key]
    const changes = Object.fromEntries(Object.entries(colors).filter(isUnchangedByPage))
    lateColorScheme.update(changes)
    lastShopColors = { ...lastShopColors, ...changes }
  }
  pellmoraWidget.colorElements(pellmoraWidget.pageColors)
}
