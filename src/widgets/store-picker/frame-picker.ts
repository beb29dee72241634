import { buildURL } from '../../bridge/page/document-head'
import type { MerchantRecord } from '../../client/records/merchant'
import { BaseWidget } from '../base-widget'
import { chosenStoreId } from './chosen-store'
import { StorePicker, type StorePickerParams } from './store-picker'

const currentStoreRoute = (storeId = 'missing') => `#/widget/current/${storeId}`

/** A store picker with two frames: one for the chosen store, and one for the list of all stores. */
export class MultiStorePickerWidget extends StorePicker {
  readonly currentStoreWidget: BaseWidget<'MultiStorePickerCurrentStore'>
  private shownId = chosenStoreId()

  /** `onReady` is called twice: for the frame with the chosen store, and for the one with all stores. */
  constructor(
    element: string | Element,
    params: StorePickerParams,
    onReady?: (widget: unknown) => void,
  ) {
    super(element, params, onReady)
    this.placeList()
    const current: typeof this.currentStoreWidget = new BaseWidget({
      name: 'MultiStorePickerCurrentStore',
      element: this.element,
      iframe_id: 'pellmora-multi-store-picker-current-store-iframe',
      widget_base_url: buildURL('multi_store_picker'),
      widget_url_hash: currentStoreRoute(this.shownId),
      initialization_params: { ...params, enable_dynamic_height: true },
      on_ready: onReady,
    })
    current.on('changeStore', () => this.showStores())
    current.on('innerHeightChanged', height => {
      current.iframe!.container!.style.height = `${height}px`
    })
    this.currentStoreWidget = current
  }

  protected showChosenStore({ id }: MerchantRecord) {
    if (id !== this.shownId) this.currentStoreWidget.updateLocationHash(currentStoreRoute(id))
    this.shownId = id
  }
}
