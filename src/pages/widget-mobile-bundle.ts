import { AgeVerificationController } from '../account/age-verification-controller'
import { CookieWarningController } from '../account/cookie-warning-controller'
import { onPageStart } from '../bridge/page-start'
import { type Pages, startPage } from '../common/start-page'
import type { BodyIdsOf } from './served'

const pages: Pages<BodyIdsOf<'scripts/widget_mobile_bundle'>> = {
  'pellmora-age-verification': AgeVerificationController,
  'pellmora-cookie-warning': CookieWarningController,
}
onPageStart(() => startPage(pages))
