import { dataOrThrow } from '../client/data-or-throw'
import { orvix } from '../client/orvix'
import { type ProductRecord, productOf } from '../client/records/product'

/** Loads a product with one store's options and prices. `option_id` chooses one of these options. */
export async function loadProductOfStore(
  merchantId: string,
  productId: string,
  option_id?: string,
): Promise<ProductRecord | undefined> {
  const search = { ids: [productId], option_id, all_merchant_products: true }
  const answer = await dataOrThrow(orvix().merchants.search(merchantId, search).on())
  return answer?.products?.map(productOf)[0]
}

/** Loads a product from any store that sells it. */
export async function loadProductOfAnyStore(productId: string): Promise<ProductRecord | undefined> {
  const { list } = orvix().products
  const entries = await dataOrThrow(
    list({ ids: [productId] })
      .limit(1)
      .on(),
  )
  return entries?.map(productOf)[0]
}

export const PRODUCT_GONE_TEXT = 'The store doesn’t have this product any more.'
