import type { ProductRecord } from '../../client/records/product'
import { ProductModel } from '../../models/product-model'

/**
 * The product that a custom element shows: a record of the backend, or a `ProductModel` made from such a
 * record.
 */
export type ProductInput = ProductRecord | ProductModel | null | undefined

/**
 * Creates the `ProductModel` of the product that a view shows. Views ask for it in each render, so it is kept
 * until the page sets another product or chooses another option. If the page sets nothing, the last product
 * stays.
 */
export class ProductModelCache {
  private model?: ProductModel
  private source?: ProductInput
  private option?: unknown

  getModel(product: ProductInput): ProductModel | undefined {
    if (product && (product !== this.source || product.option !== this.option)) {
      this.source = product
      this.option = product.option
      this.model = new ProductModel(product)
    }
    return this.model
  }
}
