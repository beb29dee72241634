import { color_scheme } from '../bridge/colors/color-scheme'
import type { ColorSchemeMap } from '../bridge/colors/default-colors'
import { pellmoraWidget } from '../bridge/pellmora-widget'
import { register } from '../bridge/remote-function'
import type { SearchParams } from '../client/records/search'

declare module '../bridge/pellmora-widget' {
  interface PellmoraWidget {
    /** A product filter beside the phone app on the same page: it gets the search that the app shows. */
    productsFilter?: HasColors & { changeParams(queryParams: SearchParams): void }
    /** A description of the store on the same page. */
    storeInfo?: HasColors
  }
}

interface HasColors {
  setColorScheme(colors: Partial<ColorSchemeMap>): void
}

/**
 * Lets the page around this frame preview a colour and a logo in it. These calls only arrive from a page
 * that may embed ours.
 */
export function registerPreviewCalls(showLogo: (logo: { url?: string; name?: string }) => void) {
  register('changeClassData', async ({ name, color }) => {
    const colors = { [name]: color }
    color_scheme.update(colors)
    pellmoraWidget.productsFilter?.setColorScheme(colors)
    pellmoraWidget.storeInfo?.setColorScheme(colors)
  })
  register('changeLogoData', async logo => showLogo(logo))
}
