import { color_scheme } from '../bridge/colors/color-scheme'
import type { ColorSchemeMap } from '../bridge/colors/default-colors'
import { pellmoraWidget } from '../bridge/pellmora-widget'
import { register } from '../bridge/remote-function'
import type { SearchParams } from '../client/records/search'

declare module '../bridge/pellmora-widget' {
  interface SdkGlobal {
    /**
     * A product filter that a merchant's script may add to the phone app's page. The app calls `changeParams`
     * to tell the filter what the shopper is searching for.
     */
    productsFilter?: ColorableWidget & { changeParams(queryParams: SearchParams): void }
    /** A widget with the store's description, which a merchant's script may add to the phone app's page. */
    storeInfo?: ColorableWidget
  }
}

interface ColorableWidget {
  setColorScheme(colors: Partial<ColorSchemeMap>): void
}

/**
 * Lets the page around this frame change our page's colours and logo, so that the merchant can try them out.
 * Only sites that may show our pages in frames can do that.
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
