import { basicSettings } from '../tools/basic-settings'
import { openURL } from '../tools/open-url'
import { storeWidgetClass } from './store-widget'

const StoreInfoBase = storeWidgetClass('StoreInfo')
type BaseArguments = ConstructorParameters<typeof StoreInfoBase>

/** A store's address, phone number, opening hours and delivery areas. */
export class StoreInfoWidget extends StoreInfoBase {
  /** Switches between the layouts for wide and narrow screens. By default the page's own width decides. */
  readonly setDesktop = this.reloadSafeMethod('setDesktop')

  /** `onReady` may be the second argument, if there are no settings. */
  constructor(
    element: BaseArguments[0],
    params?: BaseArguments[1] | BaseArguments[2],
    onReady?: BaseArguments[2],
  ) {
    const isCallback = typeof params === 'function'
    super(element, isCallback ? {} : params, isCallback ? params : onReady)
    // The merchant's page can replace these three callbacks by its own.
    this.on('mapClicked', address => openURL(basicSettings.mapSearch + encodeURIComponent(address)))
    this.on('phoneClicked', phone => location.assign(`tel:${phone}`))
    this.on('emailClicked', email => location.assign(`mailto:${email}`))
  }
}
