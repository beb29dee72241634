import type { SearchParams } from '../../../client/records/search'
import { ProductsBrowser } from '../../../store-front/browser/products-browser'
import { inBackground } from '../../../tools/in-background'
import { currentStore } from '../current-store'
import { productsNavigation } from './products-navigation'

interface ProductsScreenProps {
  queryParams?: SearchParams
  /** HTML above the products. */
  sectionText?: string
}

/** The products that a search has found. */
export function ProductsScreen({ queryParams, sectionText }: ProductsScreenProps) {
  return (
    <div id="mobile-core-products" class="pm-content app-products">
      <h2 class="pm-unseen">Products</h2>
      <ProductsBrowser
        merchantId={currentStore().merchant.id}
        queryParams={queryParams ?? {}}
        // Each history entry has its own `queryParams` object. By this object the list notices that the
        // shopper has gone back, and shows the same products as before.
        historyEntry={queryParams}
        sectionText={sectionText}
        itemStyle="tile"
        showNoMoreProducts
        bannersAmount={4}
        onShowAll={() => inBackground(productsNavigation().openProducts('All Products'))}
      />
    </div>
  )
}
