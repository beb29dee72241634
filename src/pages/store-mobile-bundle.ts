import { AppActionsService } from '../app/phone/browse/app-actions'
import { availabilityDialogLoader } from '../app/phone/many-stores/show-availability'
import { startPhoneApp } from '../app/phone/start'
import { whenPageLoaded } from '../bridge/page-loaded'
import { deliveryPricesElementSpec } from '../elements/catalogue/delivery-prices-element'
import { CATALOGUE_ELEMENTS } from '../elements/catalogue/elements'
import { LAZY_SEARCH_BOX_ELEMENT } from '../elements/catalogue/lazy-search-box'
import { PURCHASE_ELEMENTS } from '../elements/checkout/elements'
import { defineElement } from '../elements/define-element'
import { modelClasses } from '../models/model-classes'
import { lazyView } from '../pieces/lazy-view'

// Other companies' scripts in the app need these globals.
Object.assign(globalThis, { AppActionsService })
Object.assign(globalThis.OrvixObjects!, modelClasses)
const ELEMENTS = [
  ...CATALOGUE_ELEMENTS,
  ...PURCHASE_ELEMENTS,
  LAZY_SEARCH_BOX_ELEMENT,
  // Only other companies' scripts show this element in the app, so its script loads with it.
  deliveryPricesElementSpec(
    lazyView(
      async () => (await import('../elements/catalogue/delivery-prices')).DeliveryPricesWithAddress,
    ),
  ),
]
for (const spec of ELEMENTS) defineElement(spec)
availabilityDialogLoader.provide(() => async () => {
  const [{ CheckStoreAvailabilityWidget }] = await Promise.all([
    import('../widgets/check-store-availability-widget'),
    // The dialog's code loads at the same time, and not only when the widget asks for it.
    import('../widgets/stores-dialog'),
  ])
  return CheckStoreAvailabilityWidget
})
whenPageLoaded(startPhoneApp)
