import type { ProductRecord } from '../../../client/records/product'
import { ProductView } from '../../../products/product-view'
import { unheard } from '../../../tools/unheard'
import { productsNavigation } from './products-navigation'

/** A bottle's own page. */
export function ProductScreen({ product }: { product: ProductRecord }) {
  return (
    <div class="pm-content app-product">
      <ProductView
        product={product}
        showRatings
        onPropertyClick={({ val, queryParamsBase }) =>
          unheard(productsNavigation().openProducts(val, queryParamsBase))
        }
      />
    </div>
  )
}
