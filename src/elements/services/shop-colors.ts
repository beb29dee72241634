import { type ColorSchemeMap, DEFAULT_COLORS } from '../../bridge/colors/default-colors'
import { lateColorScheme } from '../../bridge/colors/late-color-scheme'
import { pellmoraWidget } from '../../bridge/pellmora-widget'

declare module '../../bridge/pellmora-widget' {
  interface PellmoraWidget {
    /** Tells elements in the page's own mark-up in which colours its shop is. */
    colorElements?(colors?: ColorSchemeMap): void
  }
}

/**
 * Elements in a page's own mark-up look like the shop beside them, in all colours that the page does not give
 * them itself. It may do so long before the shop's are known.
 */
export function followShopColors() {
  let taken: Readonly<Record<string, string>> = DEFAULT_COLORS
  pellmoraWidget.colorElements = colors => {
    if (!colors) return
    const isTaken = ([key]: [string, string]) => lateColorScheme.getColor(key) === taken[key]
    const news = Object.fromEntries(Object.entries(colors).filter(isTaken))
    lateColorScheme.update(news)
    taken = { ...taken, ...news }
  }
  pellmoraWidget.colorElements(pellmoraWidget.pageColors)
}
