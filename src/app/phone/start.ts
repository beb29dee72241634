import { GoogleMobileAnalytics } from '../../bridge/analytics/analytics-google-mobile'
import { AnalyticsManager } from '../../bridge/analytics/analytics-manager'
import { ownAnalytics } from '../../bridge/analytics/analytics-owner'
import { COLOR_SHEET } from '../../bridge/colors/color-scheme'
import { provideLocation } from '../../bridge/location-provider'
import { answerForSdkFrame } from '../../bridge/sdk-frame/answer-for-sdk-frame'
import { orvix } from '../../client/orvix'
import { actions } from '../../common/actions'
import { storage } from '../../common/storage-service'
import { CartStore, cartStore } from '../../models/cart-store'
import { plugIn } from '../../outside/native-shell'
import { makeRoomForToasts } from '../../pieces/room-for-toasts'
import { answerForShopper } from '../../shopper/answer-for-shopper'
import { LoginService, loginService } from '../../shopper/login-service'
import { appSettings } from '../../tools/app-settings'
import { backendSettings } from '../../tools/backend-settings'
import { hasNativeShell } from '../../tools/native-shell'
import { settings } from '../../tools/settings'
import { mount } from '../../view/refresh'
import { States } from '../../view/states'
import { clearAfterShopper } from './account/clear-after-shopper'
import { followSession } from './account/follow-session'
import { appActions } from './browse/app-actions'
import { appConfig } from './config/app-config-service'
import { showLastColors } from './config/last-colors'
import { offline } from './device/offline-service'
import { multiStoreApp } from './many-stores/multi-store-app-service'
import { pushActions } from './messages/push-actions'
import { welcomeArrivals } from './navigation/arrivals'
import { guard } from './navigation/guards'
import { leadFilter } from './navigation/lead-filter'
import { dropSecondTaps } from './navigation/second-taps'
import { orderShell } from './order-shell'
import { ownCart } from './own-cart'
import { PhoneApp } from './phone-app'
import { phoneScreens } from './phone-screens'
import { type PhoneStates, phoneStates } from './phone-states'
import { mobileApp } from './start/mobile-app-service'
import { openStore } from './start/open-store'
import { isWelcome, showPreview } from './start/preview'
import { reportBugs } from './start/report-bugs'

/** The app from its first moment on. All of this happens once a page. */
export async function startPhoneApp(page: HTMLElement) {
  if (!(await isWelcome())) return
  phoneStates.provide(() => new States<PhoneStates>(phoneScreens, { fallback: '/', remembers: 3 }))
  cartStore.provide(() => new CartStore('Cart'))
  loginService.provide(() => new LoginService(() => offline().systemIsDown()))
  findBackend()
  reportBugs()

  // This one window is all that are several on a merchant's site.
  showPreview()
  answerForSdkFrame()
  keepValues()
  provideLocation()
  tellTrackers()
  answerForShopper()
  followSession()
  actions.provide(appActions)
  // From its first use on it answers the elements on our screens.
  appActions()
  orderShell().start()
  ownCart().start()

  guard(phoneStates())
  welcomeArrivals(phoneStates())
  clearAfterShopper(phoneStates())
  dropSecondTaps(phoneStates())
  leadFilter(phoneStates())
  makeRoomForToasts()
  show(page)
  const isOpen = open()
  pushActions().answerShell(isOpen)
  await isOpen
}

/** Brings the shopper into a store, or to where she chooses one. */
async function open() {
  const isConfigured = mobileApp().initAppInfo()
  await phoneStates().start()
  await isConfigured
  if (multiStoreApp().isMultiStoreApp()) await multiStoreApp().initMultiStore()
  else await openStore(appConfig().getParam('storeId'))
}

function findBackend() {
  const client = orvix()
  client.init({ api_key: backendSettings.defaultApiKey })
  client.setAPIHost(client._getQueryString())
  client.setClientOrigin(`app://${settings.bundleId}`)
}

/** A phone has its own way to Google. */
function tellTrackers() {
  const manager = AnalyticsManager.getInstance()
  if (hasNativeShell()) manager.switchToMobile(GoogleMobileAnalytics)
  if (appSettings.googleTrackerId) manager.addGoogleTrackers([appSettings.googleTrackerId])
  ownAnalytics(ids => {
    for (const id of ids) manager.addFacebookPixel(id, settings.facebookAppId)
  })
}

function keepValues() {
  const preferences = plugIn('preferences')
  if (preferences) storage().initMobile(preferences)
  else storage().initWebMobile()
}

function show(page: HTMLElement) {
  page.appendChild(document.createElement('style')).id = COLOR_SHEET
  showLastColors(appConfig().getParam('bundleId'))
  mount(PhoneApp, page.appendChild(document.createElement('main')))
}
