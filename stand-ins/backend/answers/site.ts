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
  // Only tells pages that the backend is running.
  check: () => 'All is well.',

  // How a store may send offers to the shopper, such as by e-mail.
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
        id in STORE_FILTER_BY_SITE ? webConfig(call.database.getStoresOfSite(id), id) : undefined,
        'web site',
      )
    },
  },

  // What a merchant has stored for one page of their site, such as the products to show there.
  urlData: {
    get: call => ({ widget_input: requireFound(pageDataFor(call), 'page') }),
    // Each call counts as a visit of the merchant's page.
    exists: call => {
      const pageData = pageDataFor(call)
      if (pageData) pageData.hits = (pageData.hits ?? 0) + 1
      return Boolean(pageData)
    },
  },

  // The categories within main categories: for "wine" these are "red", "white" and others.
  getBasicCategories: call => {
    const views = call.texts('views')
    const menu = headerMenu().filter(({ views: [view = ''] = [] }) => views.includes(view))
    return menu.flatMap(({ basic_categories = [] }) => basic_categories)
  },

  // The real backend guesses the visitor's place from their IP address.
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

  // "approved" means that the shopper has just allowed cookies. The browser may not have any yet.
  cookieCheck: call => ({
    has_cookies: call.browserHasCookies || call.text('stage') === 'approved',
  }),

  getWidgetManifest: () => ({ entry_point: '/documents/widget.js' }),
}

function documentAddressHandler(name: string): Handler<{ url: string }> {
  return call => ({
    url: `/documents/${call.database.getStore(call.pathValue('merchant_id')).id}/${name}.html`,
  })
}

/**
 * Finds what a merchant has stored for a page. Data for "https://shop.example/wine" is also used for all
 * pages whose address begins like this.
 */
function pageDataFor(call: BackendCall): StoredPageData | undefined {
  return call.database.storedPageSettings.find(({ url = '' }) => call.text('url').startsWith(url))
}
