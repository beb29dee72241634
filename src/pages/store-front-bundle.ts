import { isMainWindow } from '../bridge/page/main-window'
import { whenPageLoaded } from '../bridge/page-loaded'
import { routeRequestsToSDKFrame } from '../bridge/sdk-params'
import { type ControllersByElementId, showPage } from '../common/show-page'
import { DeliveryPricesWithAddress } from '../elements/catalogue/delivery-prices'
import { deliveryPricesElementSpec } from '../elements/catalogue/delivery-prices-element'
import { CATALOGUE_ELEMENTS } from '../elements/catalogue/elements'
import { LAZY_SEARCH_BOX_ELEMENT } from '../elements/catalogue/lazy-search-box'
import { defineElement } from '../elements/define-element'
import { ContainersWidgetController } from '../store-front/containers-widget-controller'
import { ProductCardWidgetController } from '../store-front/product-card-widget-controller'
import { StoreFrontWidgetController } from '../store-front/store-front-widget-controller'
import type { BodyIdsOf } from './served'

const controllers: ControllersByElementId<BodyIdsOf<'scripts/store_front_bundle'>> = {
  'pellmora-store-front': { StoreFront: StoreFrontWidgetController },
  'pellmora-product-card': { ProductCard: ProductCardWidgetController },
  'pellmora-containers': { Containers: ContainersWidgetController },
}
const ELEMENTS = [
  ...CATALOGUE_ELEMENTS,
  deliveryPricesElementSpec(DeliveryPricesWithAddress),
  LAZY_SEARCH_BOX_ELEMENT,
]
for (const spec of ELEMENTS) defineElement(spec)
whenPageLoaded(async element => {
  // The store front can be an element of the merchant's page. Requests from there don't carry the shopper's
  // login, so the hidden SDK frame sends them.
  if (element !== document.body) await routeRequestsToSDKFrame()
  // Few shoppers open the store front without a merchant's page, so the code for this case is a separate
  // script. If that script doesn't load, most of the page still works.
  else if (isMainWindow())
    await import('../store-front/prepare-standalone-store-front').then(
      ({ prepareStandaloneStoreFront }) => prepareStandaloneStoreFront(),
      console.error,
    )
  showPage(controllers, element)
})
