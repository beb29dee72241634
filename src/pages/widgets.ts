import { pellmoraWidget } from '../bridge/pellmora-widget'
import { provideWebStorage } from '../bridge/web-storage-provider'
import { AgeVerificationWidget } from '../widgets/age-verification-widget'
import { BaseWidget } from '../widgets/base-widget'
import { CookieWarningWidget } from '../widgets/cookie-warning-widget'
import { CustomerProfileWidget } from '../widgets/customer-profile-widget'

export const WIDGETS = {
  BaseWidget,
  AgeVerificationWidget,
  CookieWarningWidget,
  CustomerProfileWidget,
}

declare module '../bridge/pellmora-widget' {
  interface PellmoraWidget extends Partial<typeof WIDGETS> {}
}

/**
 * What merchants' own code places on its pages, after the loader. Where a page has this script twice,
 * all widgets stay of the first one's classes, which know each other and share their colours.
 */
if (!pellmoraWidget.BaseWidget) Object.assign(pellmoraWidget, WIDGETS)
provideWebStorage()
