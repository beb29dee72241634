import type { ProductRecord } from '../../client/records/product'
import { ProductModel } from '../../models/product-model'

/** A product as a page sets it: a record of the backend, or a model that was made from such a record. */
export type ProductInput = ProductRecord | ProductModel | null | undefined

/**
 * Makes the model of the product that a view shows, and keeps it for the next renders. There is a new model
 * only if the page sets another record, or chooses another option in the same record. If the page sets nothing,
 * the last product stays.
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
