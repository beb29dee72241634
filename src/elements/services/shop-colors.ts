import { type ColorSchemeMap, DEFAULT_COLORS } from '../../bridge/colors/default-colors'
import { lateColorScheme } from '../../bridge/colors/late-color-scheme'
import { pellmoraWidget } from '../../bridge/pellmora-widget'
import { sameContent } from '../../tools/same-content'

declare module '../../bridge/pellmora-widget' {
  interface PellmoraWidget {
    /** Tells elements in the page's own mark-up in which colours its shop is. */
    colorElements?(colors?: ColorSchemeMap): void
  }
}

/** Elements in a page's own mark-up look like the shop beside them, unless the page gives them other colours. */
export function takeShopColors() {
  const { getColorScheme } = lateColorScheme
  let taken = DEFAULT_COLORS
  pellmoraWidget.colorElements = colors => {
    if (!colors || !sameContent(getColorScheme(), taken)) return
    lateColorScheme.update(colors)
    taken = getColorScheme()
  }
  pellmoraWidget.colorElements(pellmoraWidget.pageColors)
}
