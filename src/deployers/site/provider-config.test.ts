/*
 * Checks how a site's configuration comes about: from the backend's answer combined with the
 * page's settings, or from the page alone. Both ways also depend on whether a search engine reads
 * the page. The last test checks which settings may go on to statistics.
 */
import { expect, test } from 'vitest'
import { webConfig } from '../../../stand-ins/backend/shop/site'
import {
  createDefaultStores,
  NEWPORT_ID,
  PROVIDENCE_ID,
} from '../../../stand-ins/backend/shop/stores'
import {
  configForStatistics,
  configFromBackend,
  configFromPage,
  type DeployerConfig,
  type ProviderConfig,
} from './provider-config'

const site = webConfig(createDefaultStores())
const [providence, newport] = site.merchant_configs ?? []

// The page's `merchantId` chooses the store, and without one the first store counts. An id that
// the site doesn't have, such as 'stranger', stays in the result, but brings no store record or
// colours with it.
test.each<[what: string, page: DeployerConfig, isCrawler: boolean, config: ProviderConfig]>([
  [
    'its first store',
    { storeFrontUrl: '/shop' },
    false,
    {
      webId: 'tarrow-finch',
      merchantId: PROVIDENCE_ID,
      currentMerchant: providence?.merchant,
      enableInlineStoreFront: false,
      enableDynamicHeight: true,
      storeFrontUrl: '/shop',
    },
  ],
  [
    'the store that the page names, in its colours',
    { merchantId: NEWPORT_ID },
    false,
    {
      currentMerchant: newport?.merchant,
      colorScheme: expect.objectContaining({ pm_yellow: '#f2c14e' }),
      signupMessage: newport?.signup_message,
    },
  ],
  [
    'no store’s record if the page names another site’s store',
    { merchantId: 'stranger' },
    false,
    { merchantId: 'stranger', currentMerchant: undefined, colorScheme: undefined },
  ],
  [
    'a shop that needs no frame if a search engine reads the page',
    {},
    true,
    { enableInlineStoreFront: true },
  ],
])('the configuration of a site has %s', (_, page, isCrawler, config) => {
  // Compares only the keys that a case lists, so each case names just what it is about.
  expect(configFromBackend(site, page, isCrawler)).toMatchObject(config)
})

// A store entry without a `merchant` counts as no store, so the last case fails like the empty
// list.
test.each([
  ['whose configuration couldn’t be loaded', undefined],
  ['without settings', { ...site, behavior_config: undefined }],
  ['without stores', { ...site, merchant_configs: [] }],
  ['whose only store is gone', { ...site, merchant_configs: [{} as never] }],
])('a site %s has no shop', (_, broken) => {
  expect(() => configFromBackend(broken, { webId: 'w' }, false)).toThrow('w has no configuration')
})

// A crawler turns the inline store front on only where the page leaves it open: an explicit false
// stays false. `showTopMenu` comes out true here even though the page says false.
test.each<[page: DeployerConfig, isCrawler: boolean, config: ProviderConfig]>([
  [{}, false, { showPolicies: true, enableInlineStoreFront: false, ageVerification: {} }],
  [{}, true, { enableInlineStoreFront: true }],
  [
    { enableInlineStoreFront: false, showPolicies: false, showTopMenu: false },
    true,
    { enableInlineStoreFront: false, showPolicies: false, showTopMenu: true },
  ],
])('a merchant’s page can give all settings itself (%#)', (page, isCrawler, config) => {
  expect(configFromPage(page, [], isCrawler)).toMatchObject(config)
})

test('statistics receive no secret key from a merchant’s configuration', () => {
  const page = {
    webId: 'tarrow-finch',
    enableChat: true,
    mapsKey: 'AIza-secret',
    session: { token: 'secret' },
    analytics: { api_secret: 'secret' },
  }
  // `toEqual` fails on extra keys, unlike `toMatchObject` above, so a setting that slips through
  // is noticed. `session` and `analytics` are left out whole, not just the secrets inside them.
  expect(configForStatistics(page)).toEqual({ webId: 'tarrow-finch', enableChat: true })
})
