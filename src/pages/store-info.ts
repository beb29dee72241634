import { whenPageLoaded } from '../bridge/page-loaded'
import { type Pages, showPage } from '../common/show-page'
import { StoreInfoController } from '../stores/info/store-info-controller'
import type { BodyIdsOf } from './served'

const pages: Pages<BodyIdsOf<'scripts/store_info'>> = {
  'pellmora-store-info': { StoreInfo: StoreInfoController },
}
whenPageLoaded(element => showPage(pages, element))
