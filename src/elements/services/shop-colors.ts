import { type ColorSchemeMap, DEFAULT_COLORS } from '../../bridge/colors/default-colors'
import { lazyColorScheme } from '../../bridge/colors/lazy-color-scheme'
import { pellmoraWidget } from '../../bridge/pellmora-widget'

declare module '../../bridge/pellmora-widget' {
  interface SdkGlobal {
    /** Gives the shop's colours to our custom elements that the merchant has placed on the page. */
    colorElements?(colors?: ColorSchemeMap): void
  }
}

/**
 * Our custom elements on a merchant's page take the colours of our widgets on that page. A colour that the page
 * itself has set for the elements stays, even if the widgets' colours arrive later.
 */
export function followShopColors() {
  let lastShopColors: Readonly<Record<string, string>> = DEFAULT_COLORS
  pellmoraWidget.colorElements = colors => {
    if (!colors) return
    const isUnchangedByPage = ([key]: [string, string]) =>
      lazyColorScheme.getColor(key) === lastShopColors[key]
    const changes = Object.fromEntries(Object.entries(colors).filter(isUnchangedByPage))
    lazyColorScheme.update(changes)
    lastShopColors = { ...lastShopColors, ...changes }
  }
  pellmoraWidget.colorElements(pellmoraWidget.pageColors)
}
