import { color_scheme } from '../bridge/colors/color-scheme'
import type { ColorSchemeMap } from '../bridge/colors/default-colors'
import { pellmoraWidget } from '../bridge/pellmora-widget'
import { register } from '../bridge/remote-function'
import type { SearchParams } from '../client/records/search'

declare module '../bridge/pellmora-widget' {
  interface PellmoraWidget {
    /** A filter of the page's own, which follows the shelves that the phone app shows. */
    productsFilter?: WearsColors & { changeParams(queryParams: SearchParams): void }
    /** A page's own description of the store. */
    storeInfo?: WearsColors
  }
}

interface WearsColors {
  setColorScheme(colors: Partial<ColorSchemeMap>): void
}

/**
 * Lets the page around this one try a colour and a logo on it. In a frame only calls of a page that
 * may embed ours arrive here.
 */
export function answerPreview(showLogo: (logo: { url?: string; name?: string }) => void) {
  register('changeClassData', async ({ name, color }) => {
    const colors = { [name]: color }
    color_scheme.update(colors)
    pellmoraWidget.productsFilter?.setColorScheme(colors)
    pellmoraWidget.storeInfo?.setColorScheme(colors)
  })
  register('changeLogoData', async logo => showLogo(logo))
}
