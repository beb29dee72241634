import { loaderSettings } from '../tools/loader-settings'
import { openURL } from '../tools/open-url'
import { storeWidget } from './store-widget'

const StoreWidget = storeWidget('StoreInfo')
type Given = ConstructorParameters<typeof StoreWidget>

/** A store's address, phone number, opening hours and delivery areas. */
export class StoreInfoWidget extends StoreWidget {
  /** Switches between the layouts for wide and narrow screens. By default the page's own width decides. */
  readonly setDesktop = this.keepAsking('setDesktop')

  /** `onReady` may be the second argument, if there are no settings. */
  constructor(element: Given[0], params?: Given[1] | Given[2], onReady?: Given[2]) {
    const isReady = typeof params === 'function'
    super(element, isReady ? {} : params, isReady ? params : onReady)
    // The merchant's page can replace these three callbacks by its own.
    this.on('mapClicked', address =>
      openURL(loaderSettings.mapSearch + encodeURIComponent(address)),
    )
    this.on('phoneClicked', phone => location.assign(`tel:${phone}`))
    this.on('emailClicked', email => location.assign(`mailto:${email}`))
  }
}
