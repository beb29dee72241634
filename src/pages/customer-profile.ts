import { CustomerProfileWidgetController } from '../account/customer-profile-widget-controller'
import { whenPageLoaded } from '../bridge/page-loaded'
import { type Pages, showPage } from '../common/show-page'
import type { BodyIdsOf } from './served'

const pages: Pages<BodyIdsOf<'scripts/customer_profile'>> = {
  'pellmora-customer-profile': { CustomerProfile: CustomerProfileWidgetController },
}
whenPageLoaded(element => showPage(pages, element))
