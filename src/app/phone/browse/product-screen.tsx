/*
 * Connects the shared `ProductView` to the phone app. The availability button needs both an app
 * with several stores and the setting `show_check_availability_button`. A tapped property opens a
 * list of products that has the property's value as its title and its `queryParamsBase` as the
 * query.
 */
import type { ProductRecord } from '../../../client/records/product'
import { ProductView } from '../../../products/product-view'
import { inBackground } from '../../../tools/in-background'
import { appConfig } from '../config/app-config-service'
import { multiStoreApp } from '../many-stores/multi-store-app-service'
import { showAvailability } from '../many-stores/show-availability'
import { productsNavigation } from './products-navigation'

export function ProductScreen({ product }: { product: ProductRecord }) {
  return (
    <div class="pm-content app-product">
      <ProductView
        product={product}
        showRatings
        showCheckAvailabilityButton={
          multiStoreApp().isMultiStoreApp() &&
          appConfig().getConfigParam('show_check_availability_button')
        }
        onCheckAvailabilityButtonClick={shown => inBackground(showAvailability(shown))}
        onPropertyClick={({ val, queryParamsBase }) =>
          inBackground(productsNavigation().openProducts(val, queryParamsBase))
        }
      />
    </div>
  )
}
