import { isMainWindow } from '../bridge/page/main-window'
import { whenPageLoaded } from '../bridge/page-loaded'
import { sendThroughSDKFrame } from '../bridge/sdk-params'
import { type Pages, showPage } from '../common/show-page'
import { CATALOGUE_ELEMENTS } from '../elements/catalogue/elements'
import { LATE_SEARCH_BOX_ELEMENT } from '../elements/catalogue/late-search-box'
import { defineElement } from '../elements/define-element'
import { ContainersWidgetController } from '../store-front/containers-widget-controller'
import { ProductCardWidgetController } from '../store-front/product-card-widget-controller'
import { StoreFrontWidgetController } from '../store-front/store-front-widget-controller'
import type { BodyIdsOf } from './served'

const pages: Pages<BodyIdsOf<'scripts/store_front_bundle'>> = {
  'pellmora-store-front': { StoreFront: StoreFrontWidgetController },
  'pellmora-product-card': { ProductCard: ProductCardWidgetController },
  'pellmora-containers': { Containers: ContainersWidgetController },
}
for (const spec of [...CATALOGUE_ELEMENTS, LATE_SEARCH_BOX_ELEMENT]) defineElement(spec)
whenPageLoaded(async element => {
  if (element !== document.body) await sendThroughSDKFrame()
  // Few shoppers open this page in its own window. If the late script fails, most of the page still works.
  else if (isMainWindow())
    await import('../store-front/run-without-outer-page').then(
      late => late.runWithoutOuterPage(),
      console.error,
    )
  showPage(pages, element)
})
