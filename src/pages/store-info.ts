import { whenPageLoaded } from '../bridge/page-loaded'
import { type Pages, showPage } from '../common/show-page'
import { StoreInfoWidgetController } from '../stores/info/store-info-widget-controller'
import type { BodyIdsOf } from './served'

const pages: Pages<BodyIdsOf<'scripts/store_info'>> = {
  'pellmora-store-info': { StoreInfo: StoreInfoWidgetController },
}
whenPageLoaded(element => showPage(pages, element))
