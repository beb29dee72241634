import type { WidgetInput } from '../../../src/client/operations/site'
import type { Call, Handler, Handlers } from '../call'
import { appConfig } from '../shop/apps'
import { STORES_OF_SITE, webConfig } from '../shop/site'
import { requireFound } from '../state/shop'
import { headerMenu } from './containers'

type Site =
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

export const site: Pick<Handlers, Site> = {
  check: () => 'All is well.',

  settings: {
    getNotificationPreference: call => ({
      promotional_channels: (call.customer.channels.get(call.segment('merchant_id')) ?? [
        'email',
      ]) as 'email'[],
    }),
    updateNotificationPreference: call => {
      call.customer.channels.set(call.segment('merchant_id'), call.texts('promotional_channels'))
      return null
    },
  },

  appConfig: {
    getData: call => requireFound(appConfig(call.segment('bundle_key'), call.shop.stores), 'app'),
    getIdentityBarcode: call => ({
      enabled: true,
      app_barcode: {
        [call.segment('bundle_key')]: {
          image: `/pictures/barcode/${call.customer.barcode}.svg`,
          raw: { data: call.customer.barcode },
        },
      },
    }),
  },

  storeFrontConfig: {
    getData: call => {
      const id = call.segment('web_id')
      return requireFound(
        id in STORES_OF_SITE ? webConfig(call.shop.storesOf(id), id) : undefined,
        'web site',
      )
    },
  },

  urlData: {
    get: call => ({ widget_input: requireFound(inputOf(call), 'page') }),
    exists: call => {
      const input = inputOf(call)
      if (input) input.hits = (input.hits ?? 0) + 1
      return Boolean(input)
    },
  },

  getBasicCategories: call => {
    const views = call.texts('views')
    const menu = headerMenu().filter(({ views: [view = ''] = [] }) => views.includes(view))
    return menu.flatMap(({ basic_categories = [] }) => basic_categories)
  },

  // Every visitor seems to be in Providence.
  locationData: () => ({
    latitude: 41.824,
    longitude: -71.4128,
    city: 'Providence',
    zip: '02903',
    region_code: 'RI',
    country_code: 'US',
  }),

  getTermsAndConditions: documentAt('terms_and_conditions'),
  getPrivacyPolicy: documentAt('privacy_policy'),
  getReturnAndRefundPolicy: documentAt('return_and_refund_policy'),

  // On a browser's first request nobody can tell whether it keeps cookies: only a cookie sent back
  // proves it.
  cookieCheck: call => ({ has_cookies: call.hasSentCookies || call.text('stage') === 'approved' }),

  getWidgetManifest: () => ({ entry_point: '/documents/widget.js' }),
}

function documentAt(name: string): Handler<{ url: string }> {
  return call => ({
    url: `/documents/${call.shop.store(call.segment('merchant_id')).id}/${name}.html`,
  })
}

/** The input data for a page: that of its address or of one that its address begins with. */
function inputOf(call: Call): WidgetInput | undefined {
  return call.shop.pageInputs.find(({ url = '' }) => call.text('url').startsWith(url))
}
