/*
 * Serves two pages with one script, the age verification and the cookie warning: both controllers
 * go to `showPage` after loading.
 */
import { AgeVerificationController } from '../account/age-verification-controller'
import { CookieWarningController } from '../account/cookie-warning-controller'
import { whenPageLoaded } from '../bridge/page-loaded'
import { type ControllersByElementId, showPage } from '../common/show-page'
import type { BodyIdsOf } from './served'

/**
 * Each page has its own element id, so one table can hold both.
 */
const controllers: ControllersByElementId<BodyIdsOf<'scripts/widget_mobile_bundle'>> = {
  'pellmora-age-verification': { AgeVerification: AgeVerificationController },
  'pellmora-cookie-warning': { CookieWarning: CookieWarningController },
}
whenPageLoaded(element => showPage(controllers, element))
