import type { ProductRecord } from '../../client/records/product'
import { ProductModel } from '../../models/product-model'

export type ProductInput = ProductRecord | ProductModel | null | undefined

/**
 * The model of a view's product. Hosts hand over a new record, or choose another option in the one
 * that they gave before: both make a new model. While nothing is given, the last product stays.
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
