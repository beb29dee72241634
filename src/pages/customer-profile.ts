import { CustomerProfileController } from '../account/customer-profile-controller'
import { whenPageLoaded } from '../bridge/page-loaded'
import { type Pages, showPage } from '../common/show-page'
import type { BodyIdsOf } from './served'

const pages: Pages<BodyIdsOf<'scripts/customer_profile'>> = {
  'pellmora-customer-profile': { CustomerProfile: CustomerProfileController },
}
whenPageLoaded(element => showPage(pages, element))
