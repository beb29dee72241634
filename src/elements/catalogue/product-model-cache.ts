import type { ProductRecord } from '../../client/records/product'
import { ProductModel } from '../../models/product-model'

/** The product that a page gives to a custom element: the backend's record, or a `ProductModel` made from it. */
export type ProductInput = ProductRecord | ProductModel | null | undefined

/**
 * Keeps the `ProductModel` of a view's product, because the view asks for it in each render. The model is
 * created again only when the page sets another product or another option.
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
