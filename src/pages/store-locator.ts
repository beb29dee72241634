import { whenPageLoaded } from '../bridge/page-loaded'
import { type Pages, showPage } from '../common/show-page'
import { StoreLocatorController } from '../store-front/store-locator/store-locator-controller'
import type { BodyIdsOf } from './served'

const pages: Pages<BodyIdsOf<'scripts/store_locator_bundle'>> = {
  'pellmora-store-locator': { StoreLocator: StoreLocatorController },
}
whenPageLoaded(element => showPage(pages, element))
