import { availabilityDialogLoader } from '../app/phone/many-stores/show-availability'
import { startPhoneApp } from '../app/phone/start'
import { whenPageLoaded } from '../bridge/page-loaded'
import { CATALOGUE_ELEMENTS } from '../elements/catalogue/elements'
import { LAZY_SEARCH_BOX_SPEC } from '../elements/catalogue/lazy-search-box'
import { SALES_ELEMENTS } from '../elements/checkout/elements'
import { defineElement } from '../elements/define-element'
import { orvixObjects } from '../models/orvix-objects'

Object.assign(globalThis.OrvixObjects!, orvixObjects)
for (const spec of [...CATALOGUE_ELEMENTS, ...SALES_ELEMENTS, LAZY_SEARCH_BOX_SPEC])
  defineElement(spec)
availabilityDialogLoader.provide(
  () => async () =>
    (await import('../widgets/check-store-availability-widget')).CheckStoreAvailabilityWidget,
)
whenPageLoaded(startPhoneApp)
