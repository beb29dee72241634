import type { MerchantRecord } from '../../client/records/merchant'
import { MultiStorePickerCurrentStoreWidget } from './current-store-card'
import { StorePicker } from './store-picker'

/** The chosen store in the page itself; the others come when the shopper wants to see them. */
export class MultiStorePickerInlineWidget extends StorePicker {
  currentStoreWidget?: MultiStorePickerCurrentStoreWidget

  protected showCurrent({ id }: MerchantRecord) {
    this.currentStoreWidget = new MultiStorePickerCurrentStoreWidget(this.element, id)
    this.currentStoreWidget.onChangeStore(() => this.showStores())
  }
}
