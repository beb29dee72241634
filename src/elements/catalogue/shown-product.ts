import type { ProductRecord } from '../../client/records/product'
import { ProductModel } from '../../models/product-model'

export type ProductInput = ProductRecord | ProductModel | null | undefined

/**
 * Keeps the model of the product that a view shows. It makes a new model if the host sets another record, or
 * chooses another option in the same record. If the host sets nothing, the last product stays.
 */
export class ShownProduct {
  private model?: ProductModel
  private source?: ProductInput
  private option?: unknown

  modelOf(product: ProductInput): ProductModel | undefined {
    if (product && (product !== this.source || product.option !== this.option)) {
      this.source = product
      this.option = product.option
      this.model = new ProductModel(product)
    }
    return this.model
  }
}
