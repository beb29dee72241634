import type { MerchantRecord } from '../../client/records/merchant'
import { MultiStorePickerCurrentStoreWidget } from './current-store-card'
import { StorePicker } from './store-picker'

/** The chosen store in the page itself; the others come when the shopper wants to see them. */
export class MultiStorePickerInlineWidget extends StorePicker {
  currentStoreWidget?: MultiStorePickerCurrentStoreWidget

  protected showCurrent(merchant: MerchantRecord) {
    const { element } = this
    this.currentStoreWidget = new MultiStorePickerCurrentStoreWidget(element, merchant.id, merchant)
    this.currentStoreWidget.onChangeStore(() => this.showStores())
  }
}
