import { whenPageLoaded } from '../bridge/page-loaded'
import { askThroughSDKFrame } from '../bridge/sdk-params'
import { type Pages, showPage } from '../common/show-page'
import { CATALOGUE } from '../elements/catalogue/elements'
import { defineElement } from '../elements/define-element'
import { ContainersController } from '../store-front/containers-controller'
import { ProductCardController } from '../store-front/product-card-controller'
import { StoreFrontController } from '../store-front/store-front-controller'
import type { BodyIdsOf } from './served'

const pages: Pages<BodyIdsOf<'scripts/store_front_bundle'>> = {
  'pellmora-store-front': { StoreFront: StoreFrontController },
  'pellmora-product-card': { ProductCard: ProductCardController },
  'pellmora-containers': { Containers: ContainersController },
}
for (const spec of CATALOGUE) defineElement(spec)
whenPageLoaded(async element => {
  if (element !== document.body) await askThroughSDKFrame()
  showPage(pages, element)
})
