import { color_scheme } from '../../../bridge/colors/color-scheme'
import type { ColorSchemeMap } from '../../../bridge/colors/default-colors'
import type { MerchantRecord } from '../../../client/records/merchant'
import type { ProductRecord } from '../../../client/records/product'
import { loadWithSpinner } from '../../../shopper/load-with-spinner'
import { inBackground } from '../../../tools/in-background'
import { lazyService } from '../../../tools/lazy-service'
import { appActions } from '../browse/app-actions'
import { appConfig } from '../config/app-config-service'
import { currentStore } from '../current-store'

/** The dialog with the other stores that have a product. Merchants' pages use the same dialog. */
interface AvailabilityDialog {
  /** Opens the dialog. `onChange` gets the store that the shopper chooses. */
  checkAvailability(onChange: (choice: { merchant: MerchantRecord }) => void): Promise<void>
  close(): void
}

type DialogClass = new (
  product: ProductRecord,
  merchantId: string,
  merchants: readonly MerchantRecord[],
  colors: Partial<ColorSchemeMap>,
) => AvailabilityDialog

/**
 * Loads the class of the availability dialog. The entry file of the app's page provides this function,
 * because code in `app/` may not import from `widgets/`.
 */
export const availabilityDialogLoader = lazyService<() => Promise<DialogClass>>(() => {
  throw new Error('This page has no availability dialog.')
})

/**
 * Shows which of the app's other stores have a product. If the shopper chooses a store, the product opens
 * there.
 */
export async function showAvailability(product: ProductRecord) {
  const Dialog = await loadWithSpinner(availabilityDialogLoader())
  if (!Dialog) return
  const stores = appConfig().getParam('merchantsData')
  const { id } = currentStore().merchant
  const dialog = new Dialog(product, id, stores, color_scheme.getColorScheme())
  await dialog.checkAvailability(({ merchant }) => {
    dialog.close()
    const target = { id: product.id, merchant_id: merchant.id }
    inBackground(appActions().performAction('openProduct', target))
  })
}
