import type { ColorSchemeMap } from '../bridge/colors/default-colors'
import { lazyColorScheme } from '../bridge/colors/lazy-color-scheme'
import type { MerchantRecord } from '../client/records/merchant'
import type { ProductOptionRecord, ProductRecord } from '../client/records/product'
import '../tools/late-scripts'
import { importWithRetry } from './import-with-retry'

/** The store at which the shopper wants to buy the product. */
export interface StoreChoice {
  product: ProductRecord
  merchant: MerchantRecord
  /** The size and vintage of the product at that store. */
  option: ProductOptionRecord
}

/** Loads the dialog's code. Few sites let shoppers look for a product in other stores. */
export const loadStoresDialog = () => import('./stores-dialog')

/** Shows the nearest other stores of the site that have the product in the size and vintage that was chosen. */
export class CheckStoreAvailabilityWidget {
  readonly merchant?: MerchantRecord
  readonly merchants_map: Readonly<Record<string, MerchantRecord>>
  /** The window's darkened area, with `contentElement` inside. `close()` and `remove()` close the dialog. */
  container?: HTMLDialogElement
  contentElement?: HTMLElement

  constructor(
    readonly product: ProductRecord,
    readonly merchantId: string,
    readonly merchants: readonly MerchantRecord[],
    readonly colorScheme?: Partial<ColorSchemeMap>,
  ) {
    this.merchants_map = Object.fromEntries(merchants.map(merchant => [merchant.id, merchant]))
    this.merchant = this.merchants_map[merchantId]
  }

  /** Opens a dialog with the stores. `onChange` gets the shopper's choice, and has to close the dialog. */
  async checkAvailability(onChange: (choice: StoreChoice) => void) {
    lazyColorScheme.update(this.colorScheme)
    this.close()
    // The code that called this may use or close the dialog before its code has loaded.
    const container = document.createElement('dialog')
    this.container = container
    this.contentElement = document.createElement('div')
    document.body.append(container)
    const { openStoresDialog } = await importWithRetry(loadStoresDialog, openNoticeDialog)
    if (container.isConnected) await openStoresDialog(this, onChange)
  }

  close() {
    this.container?.remove()
  }
}

/** Opens a dialog for the message that the code has not loaded. The next tap in it closes it. */
function openNoticeDialog() {
  const dialog = document.createElement('dialog')
  // The style sheet for the dialog with the stores has not loaded either. The shadow darkens the page.
  dialog.style.cssText =
    'border: 0; outline: 0; border-radius: 14px; background: #fff; box-shadow: 0 0 0 100vmax #0008'
  dialog.addEventListener('click', () => dialog.remove())
  document.body.append(dialog)
  dialog.showModal?.()
  return dialog
}
