import { color_scheme } from '../../../bridge/colors/color-scheme'
import type { ColorSchemeMap } from '../../../bridge/colors/default-colors'
import type { MerchantRecord } from '../../../client/records/merchant'
import type { ProductRecord } from '../../../client/records/product'
import { loadForTap } from '../../../shopper/load-for-tap'
import { inBackground } from '../../../tools/in-background'
import { service } from '../../../tools/service'
import { appActions } from '../browse/app-actions'
import { appConfig } from '../config/app-config-service'
import { currentStore } from '../store-in-app'

/** Which stores have a bottle, too: the dialog that merchants' pages have. */
interface AvailabilityDialog {
  checkAvailability(onChange: (choice: { merchant: MerchantRecord }) => void): Promise<void>
  close(): void
}

type DialogClass = new (
  product: ProductRecord,
  merchantId: string,
  merchants: readonly MerchantRecord[],
  colors: Partial<ColorSchemeMap>,
) => AvailabilityDialog

/** Brought by the app's page, which alone may use what merchants' pages are made of. */
export const availabilityDialog = service<() => Promise<DialogClass>>(() => {
  throw new Error('This page has none.')
})

/** Shows the app's other stores that have the bottle. It opens in the one that she picks. */
export async function checkAvailability(product: ProductRecord) {
  const Dialog = await loadForTap(availabilityDialog())
  if (!Dialog) return
  const stores = appConfig().getParam('merchantsData')
  const { id } = currentStore().merchant
  const dialog = new Dialog(product, id, stores, color_scheme.getColorScheme())
  await dialog.checkAvailability(({ merchant }) => {
    dialog.close()
    const there = { id: product.id, merchant_id: merchant.id }
    inBackground(appActions().performAction('openProduct', there))
  })
}
