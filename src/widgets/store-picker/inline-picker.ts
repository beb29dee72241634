import type { MerchantRecord } from '../../client/records/merchant'
import { MultiStorePickerCurrentStoreWidget } from './current-store-card'
import { StorePicker } from './store-picker'

/**
 * A store picker that shows the chosen store as a part of the merchant's page. The list of all stores loads
 * when it first opens.
 */
export class MultiStorePickerInlineWidget extends StorePicker {
  currentStoreWidget?: MultiStorePickerCurrentStoreWidget

  protected showChosenStore(merchant: MerchantRecord) {
    const { element } = this
    this.currentStoreWidget = new MultiStorePickerCurrentStoreWidget(element, merchant.id, merchant)
    this.currentStoreWidget.onChangeStore(() => this.showStores())
  }
}
