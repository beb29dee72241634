import { color_scheme } from '../bridge/colors/color-scheme'
import type { ColorSchemeMap } from '../bridge/colors/default-colors'
import { pellmoraWidget } from '../bridge/pellmora-widget'
import { register } from '../bridge/remote-function'
import type { SearchParams } from '../client/records/search'

declare module '../bridge/pellmora-widget' {
  interface PellmoraWidget {
    /**
     * A product filter that a site has placed on the page of the phone app. The app calls `changeParams`
     * with each search that it shows.
     */
    productsFilter?: HasColors & { changeParams(queryParams: SearchParams): void }
    /** A store's description that a site has placed on the page of the phone app. */
    storeInfo?: HasColors
  }
}

interface HasColors {
  setColorScheme(colors: Partial<ColorSchemeMap>): void
}

/**
 * Lets the page around this frame try another colour and another logo in it. Only a page that may embed
 * ours can send these calls.
 */
export function registerDesignPreview(showLogo: (logo: { url?: string; name?: string }) => void) {
  // `name` is the name of a colour in the store's colour scheme, like `pm_header`.
  register('changeClassData', async ({ name, color }) => {
    const colors = { [name]: color }
    color_scheme.update(colors)
    pellmoraWidget.productsFilter?.setColorScheme(colors)
    pellmoraWidget.storeInfo?.setColorScheme(colors)
  })
  register('changeLogoData', async logo => showLogo(logo))
}
