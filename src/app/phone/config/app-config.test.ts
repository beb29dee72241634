// @vitest-environment jsdom
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { color_scheme } from '../../../bridge/colors/color-scheme'
import { orvix } from '../../../client/orvix'
import type { AppConfigRecord, MenuTab } from '../../../client/records/app-config'
import { settings } from '../../../tools/settings'
import { offlineService } from '../device/offline-service'
import { AppConfigService } from './app-config-service'

const NO_SUCH_APP = { result: 9, description: 'No such app.' }

/** Starts an app for which the backend has this configuration, or none. */
async function startAppWith(data?: object) {
  // Without `data` the reply is an error, which `initConfig` treats as no configuration. An empty
  // object still counts as a successful reply.
  const getData = vi.fn(async (_key: string) => (data ? { result: 0, data } : NO_SUCH_APP))
  vi.spyOn(orvix().appConfig, 'getData').mockImplementation(getData as never)
  // A new service each time, not the shared `appConfig`, so no settings carry over. The URL and
  // the colour scheme do, as they live outside the service.
  const app = new AppConfigService()
  await app.initConfig()
  // The key is the `bundleId` with which the app asked the backend, so a test can tell which app
  // was requested.
  return Object.assign(app, { requestedId: getData.mock.calls[0]![0] })
}

const storeConfig = (id: string, more = {}) => ({ app_id: `app-${id}`, merchant: { id }, ...more })

beforeEach(() => {
  for (const kind of ['debug', 'error'] as const)
    vi.spyOn(console, kind).mockImplementation(() => {})
})
afterEach(() => {
  vi.restoreAllMocks()
  // Drops the query and the hash. Otherwise an `app-id` left in the URL would put the next test's
  // app into studio mode.
  history.replaceState(null, '', location.pathname)
})

test('in an app with several stores, `storeId` is the first one until the shopper chooses', async () => {
  const appWithOneStore = await startAppWith({ app_configs: [storeConfig('a')] })
  expect(appWithOneStore.appInformation()).toMatchObject({
    storeId: 'a',
    merchantsData: [{ id: 'a' }],
  })
  expect(appWithOneStore.getParam('storeIds')).toBeUndefined()

  const harbour = {
    ping_stat_id: 'harbour',
    signup_message: 'Ahoy',
    colors: { main_color: 'gold' },
  }
  const appWithTwoStores = await startAppWith({
    app_configs: [storeConfig('a'), storeConfig('b', harbour)],
  })
  expect(appWithTwoStores.appInformation()).toMatchObject({ storeId: 'a', storeIds: ['a', 'b'] })
  // An unknown store is turned down before any setting changes, so `storeId` stays "a".
  expect(appWithTwoStores.switchMerchant('c')).toBeUndefined()
  expect(appWithTwoStores.getParam('storeId')).toBe('a')
  appWithTwoStores.switchMerchant('b')
  expect(appWithTwoStores.appInformation()).toMatchObject({
    storeId: 'b',
    appId: 'harbour',
    signupMessage: 'Ahoy',
  })
  // The store's `main_color` reaches the scheme under the name `pm_yellow`.
  expect(color_scheme.getColor('pm_yellow')).toBe('gold')
  // Store "a" has no message or colours of its own, and there are no shared ones. The values of
  // "b" must vanish all the same, not linger because nothing replaces them.
  appWithTwoStores.switchMerchant('a')
  expect(appWithTwoStores.getParam('signupMessage')).toBeUndefined()
  expect(color_scheme.getColor('pm_yellow')).not.toBe('gold')
})

const TAB = { name: 'core', title: 'Shop' } as MenuTab

// Each row has a title, the backend's record and the settings expected from it. `toMatchObject`
// ignores settings that a row doesn't name. Where a row expects something the record doesn't say,
// such as `enable: true` or five tabs in the bottom menu, the value comes from `defaultConfig`.
test.each<[string, AppConfigRecord, object]>([
  [
    'without stores, the other settings apply',
    { signup_message: 'Hello', behavior_config: { chat: true } },
    { appConfigRaw: [], signupMessage: 'Hello', behaviorConfig: { chat: true } },
  ],
  [
    'an age check without texts is ignored',
    { app_configs: [], age_verification: { enable: false, header: '', description: '' } },
    { ageVerification: { enable: true, header: 'Are you over 21?' } },
  ],
  [
    'if the merchant has turned on no feature at all, the app has its usual features',
    { behavior_config: { search: false, cart: false }, weather: 'fine' } as AppConfigRecord,
    { behaviorConfig: { search: true, cart: true, chat: false } },
  ],
  [
    'a configured side menu leaves the bottom menu as it is',
    { behavior_config: { side_menu_tabs: [TAB] } },
    { sideMenuTabs: [TAB], behaviorConfig: { bottom_menu_config: { length: 5 } } },
  ],
  [
    'incomplete parts of the configuration are left out',
    {
      app_configs: [{ app_id: 'lost' }, storeConfig('a')],
      analytics: { google_tracker_ids: {}, facebook_pixel_ids: ['p'] },
      external_scripts: null,
    } as unknown as AppConfigRecord,
    { storeId: 'a', merchantsData: [{ id: 'a' }], googleTrackerIds: [], facebookPixelIds: ['p'] },
  ],
])('%s', async (_, record, config) => {
  // The record is spread last, so a row can bring its own stores in place of the empty list.
  const app = await startAppWith({ app_configs: [], ...record })
  expect(app.appInformation()).toMatchObject(config)
})

test('only the flag `false` hides a feature', async () => {
  // `search` is `false` and hidden. "no" isn't a boolean, so `chat` shows, and `cart` shows
  // although the record doesn't mention it.
  const app = await startAppWith({ behavior_config: { search: false, chat: 'no' } })
  expect(['search', 'chat', 'cart'].map(flag => app.getConfigParam(flag))).toEqual([
    false,
    true,
    true,
  ])
})

test('only scripts of known hosts are run', async () => {
  const knownScript = 'https://pixels.example/tag.js'
  // The first address below starts with the text of this origin but belongs to another host, so a
  // mere comparison of prefixes would let it through.
  settings.scriptHosts = ['https://pixels.example']
  await startAppWith({
    external_scripts: [
      'https://pixels.example.evil.example/tag.js',
      'javascript:alert(1)',
      knownScript,
    ],
  })
  const addedScripts = [...document.head.querySelectorAll('script')].map(({ src }) => src)
  expect(addedScripts).toEqual([knownScript])
})

test('an app without a configuration says that the system is down', async () => {
  const systemIsDown = vi.spyOn(offlineService(), 'systemIsDown').mockImplementation(() => {})
  // Two ways to the same message: here the backend answers with an error, below it sends a record
  // with nothing in it.
  await startAppWith()
  await startAppWith({})
  expect(systemIsDown).toHaveBeenCalledTimes(2)
})

test('a browser remembers the app that was named in the URL', async () => {
  // The constructor moves both values from the hash to the query and decodes the name:
  // "Tarrow%20%26%20Finch" becomes "Tarrow & Finch".
  location.hash = '#/?app-id=newport&app-name=Tarrow%20%26%20Finch'
  await startAppWith({ app_configs: [] })
  // Stands for a move to another screen, which replaces the hash. The next app still finds its id,
  // because that is in the query by now.
  location.hash = '#/orders'
  const app = await startAppWith({ app_configs: [], assets: { logo_path: '/newport.svg' } })
  expect(app.requestedId).toBe('newport')
  expect(app.appInformation()).toMatchObject({
    merchantName: 'Tarrow & Finch',
    merchantLogo: '/newport.svg',
  })
  // The URL still names the app, but this time there is no `logo_path`, so the home screen falls
  // back to the merchant's name.
  expect((await startAppWith({ app_configs: [] })).getParam('useMerchantLogo')).toBe(false)
})
