import type { StoredPageData } from '../../../src/client/operations/general'
import type { BackendCall, Handler, Handlers } from '../call'
import { appConfig } from '../shop/apps'
import { STORE_FILTER_BY_SITE, webConfig } from '../shop/site'
import { requireFound } from '../state/database'
import { headerMenu } from './containers'

type SiteOperation =
  | 'check'
  | 'settings'
  | 'appConfig'
  | 'storeFrontConfig'
  | 'urlData'
  | 'getBasicCategories'
  | 'locationData'
  | 'getTermsAndConditions'
  | 'getPrivacyPolicy'
  | 'getReturnAndRefundPolicy'
  | 'cookieCheck'
  | 'getWidgetManifest'

export const siteHandlers: Pick<Handlers, SiteOperation> = {
  // Pages ask this to find out whether the backend is running.
  check: () => 'All is well.',

  settings: {
    getNotificationPreference: call => ({
      promotional_channels: (call.customer.offerChannels.get(call.pathValue('merchant_id')) ?? [
        'email',
      ]) as 'email'[],
    }),
    updateNotificationPreference: call => {
      call.customer.offerChannels.set(
        call.pathValue('merchant_id'),
        call.texts('promotional_channels'),
      )
      return null
    },
  },

  appConfig: {
    getData: call =>
      requireFound(appConfig(call.pathValue('bundle_key'), call.database.stores), 'app'),
    // The barcode by which the till in the store recognises the shopper.
    getIdentityBarcode: call => ({
      enabled: true,
      app_barcode: {
        [call.pathValue('bundle_key')]: {
          image: `/pictures/barcode/${call.customer.barcode}.svg`,
          raw: { data: call.customer.barcode },
        },
      },
    }),
  },

  storeFrontConfig: {
    getData: call => {
      const id = call.pathValue('web_id')
      return requireFound(
        id in STORE_FILTER_BY_SITE ? webConfig(call.database.storesOf(id), id) : undefined,
        'web site',
      )
    },
  },

  // The data that a merchant stored for the address of a page, such as the products to show there.
  urlData: {
    get: call => ({ widget_input: requireFound(pageDataFor(call), 'page') }),
    // This question also counts as a visit of the page.
    exists: call => {
      const pageData = pageDataFor(call)
      if (pageData) pageData.hits = (pageData.hits ?? 0) + 1
      return Boolean(pageData)
    },
  },

  // The categories within main ones: "red" is one of those in "wine".
  getBasicCategories: call => {
    const views = call.texts('views')
    const menu = headerMenu().filter(({ views: [view = ''] = [] }) => views.includes(view))
    return menu.flatMap(({ basic_categories = [] }) => basic_categories)
  },

  // The backend guesses a visitor's place by the internet address. Here it is always Providence.
  locationData: () => ({
    latitude: 41.824,
    longitude: -71.4128,
    city: 'Providence',
    zip: '02903',
    region_code: 'RI',
    country_code: 'US',
  }),

  getTermsAndConditions: documentAddressHandler('terms_and_conditions'),
  getPrivacyPolicy: documentAddressHandler('privacy_policy'),
  getReturnAndRefundPolicy: documentAddressHandler('return_and_refund_policy'),

  // A browser that sends a cookie back has shown that it keeps cookies. The parameter `stage` is
  // "approved" after the shopper has allowed cookies: the answer is then always yes.
  cookieCheck: call => ({ has_cookies: call.hasSentCookies || call.text('stage') === 'approved' }),

  getWidgetManifest: () => ({ entry_point: '/documents/widget.js' }),
}

function documentAddressHandler(name: string): Handler<{ url: string }> {
  return call => ({
    url: `/documents/${call.database.store(call.pathValue('merchant_id')).id}/${name}.html`,
  })
}

/** Finds the data stored for a page: the page's address has to begin with the address of the data. */
function pageDataFor(call: BackendCall): StoredPageData | undefined {
  return call.database.widgetSettingsByPage.find(({ url = '' }) => call.text('url').startsWith(url))
}
