import type { ProductRecord } from '../../../client/records/product'
import type { OfferType } from '../../../client/records/search'
import { messages } from '../../../common/message-service'
import { Search } from '../../../models/search'
import { withSpinner } from '../../../shopper/with-spinner'
import { inBackground } from '../../../tools/in-background'
import { appRouter } from '../app-router'
import { currentStore } from '../current-store'
import { nativeShell } from '../device/native-shell-service'
import { orderFlow } from '../order-flow'
import { showScanResult } from './scan-result'

/** Scans a bottle's barcode. If the store has the product, the product goes into the cart. */
export async function scanBarcode() {
  const barcode = await readBarcode()
  if (barcode) await addScannedProduct(barcode)
}

/** Returns the number that the phone's scanner has read. In a browser, the shopper types the number. */
async function readBarcode(): Promise<string | undefined> {
  const shell = nativeShell()
  if (!shell.isPhone()) return prompt('Enter the barcode in the input below:')?.trim()
  try {
    return (await shell.scanBarcode())?.text
  } catch (failure) {
    console.error('Scanning failed:', failure)
    messages().error('The scanner doesn’t work. You can search for the bottle by its name.')
    return undefined
  }
}

/** The search covers all offer types, because the scanned product may be for sale in only one way. */
const ALL_OFFER_TYPES: OfferType[] = ['pick_up', 'delivery', 'shipping']

const MAX_SIMILAR_PRODUCTS = 4

/** Puts the product into the cart or, if it isn't in stock, shows similar products. */
async function addScannedProduct(barcode: string) {
  const search = new Search({ merchant: currentStore().merchant.id, barcode }, ALL_OFFER_TYPES)
  search.changeLimit(MAX_SIMILAR_PRODUCTS)
  try {
    await withSpinner(() => search.getItems())
  } catch (failure) {
    return void messages().failure(failure)
  }
  const { in_stock_product: found, product } = search.lastResponse() ?? {}
  const option = found?.merchants?.[0]?.product_options?.[0]
  const otherProducts = search.getResults()
  if (found && option) return putIntoCart({ ...found, option })
  if (!found && otherProducts.length) {
    const others = { product, otherProducts }
    return appRouter().go('core.barcodeNotInStock', others, { reload: true })
  }
  await messages().alert("Sorry! We can't find the product you are looking for :(")
}

async function putIntoCart(product: ProductRecord) {
  const { cartService } = orderFlow()
  const quantity = (cartService.cart.getProduct(product)?.quantity ?? 0) + 1
  const refusal = await cartService.tryToAdd({ product, quantity })
  showScanResult({
    product,
    refusal: refusal?.message,
    scanBarcode: () => inBackground(scanBarcode()),
    goToCheckout: () => inBackground(orderFlow().goToCheckout()),
  })
}
