import { loaderSettings } from '../tools/loader-settings'
import { openURL } from '../tools/open-url'
import { storeWidget } from './store-widget'

const StoreWidget = storeWidget('StoreInfo')
type Given = ConstructorParameters<typeof StoreWidget>

/** Where a store is, how to reach it, when it is open and where it delivers. */
export class StoreInfoWidget extends StoreWidget {
  /** Whether the page stands side by side, as on wide screens. By itself it goes by its width. */
  readonly setDesktop = this.keepAsking('setDesktop')

  /** The settings may be left out. */
  constructor(element: Given[0], params?: Given[1] | Given[2], onReady?: Given[2]) {
    const isReady = typeof params === 'function'
    super(element, isReady ? {} : params, isReady ? params : onReady)
    // What the merchant's page sets takes the place of these.
    this.on('mapClicked', address =>
      openURL(loaderSettings.mapSearch + encodeURIComponent(address)),
    )
    this.on('phoneClicked', phone => location.assign(`tel:${phone}`))
    this.on('emailClicked', email => location.assign(`mailto:${email}`))
  }
}
