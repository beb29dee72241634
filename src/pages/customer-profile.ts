/*
 * Publishes `Customer` among the global objects, then shows the customer profile through its
 * controller once the page has loaded.
 */
import { CustomerProfileWidgetController } from '../account/customer-profile-widget-controller'
import { whenPageLoaded } from '../bridge/page-loaded'
import { type ControllersByElementId, showPage } from '../common/show-page'
import { Customer } from '../models/customer'
import type { BodyIdsOf } from './served'

const controllers: ControllersByElementId<BodyIdsOf<'scripts/customer_profile'>> = {
  'pellmora-customer-profile': { CustomerProfile: CustomerProfileWidgetController },
}
// Needs an existing `OrvixObjects`, since `Object.assign` throws on an undefined target.
Object.assign(globalThis.OrvixObjects!, { Customer })
whenPageLoaded(element => showPage(controllers, element))
