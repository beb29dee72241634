import { AnalyticsManager } from '../../bridge/analytics/analytics-manager'
import { collectAnalytics } from '../../bridge/analytics/collect-analytics'
import { COLOR_SHEET_ID } from '../../bridge/colors/color-scheme'
import { registerLocationCalls } from '../../bridge/location-provider'
import { isMainWindow } from '../../bridge/page/main-window'
import { reloadAfterSignOut } from '../../bridge/page/reload-after-sign-out'
import { answerSdkCalls } from '../../bridge/sdk-frame/answer-sdk-calls'
import { orvix } from '../../client/orvix'
import { actionsService } from '../../common/actions-service'
import { storage } from '../../common/storage-service'
import { CartStore, cartStore } from '../../models/cart-store'
import { shellPlugin } from '../../outside/native-shell'
import { placeToastsBelowContent } from '../../pieces/room-for-toasts'
import { answerAccountCalls } from '../../shopper/answer-account-calls'
import { LoginService, loginService } from '../../shopper/login-service'
import { appSettings } from '../../tools/app-settings'
import { hasNativeShell } from '../../tools/native-shell'
import { settings } from '../../tools/settings'
import { mount } from '../../view/redraw'
import { Router } from '../../view/router'
import { closeScreensAfterSignOut } from './account/close-screens-after-sign-out'
import { shareSessionWithTabs } from './account/session'
import { appRouter, type PhoneScreens } from './app-router'
import { appActions } from './browse/app-actions'
import { cartLoader } from './cart-loader'
import { appConfig } from './config/app-config-service'
import { showLastColors } from './config/last-colors'
import { offlineService } from './device/offline-service'
import { multiStoreApp } from './many-stores/multi-store-app-service'
import { pushActions } from './messages/push-actions'
import { closePopupsAndMoveFocus } from './navigation/close-popups-and-move-focus'
import { guardScreens } from './navigation/guards'
import { passSearchesToMerchantFilter } from './navigation/pass-searches-to-merchant-filter'
import { ignoreSecondTaps } from './navigation/second-taps'
import { orderFlow } from './order-flow'
import { PhoneApp } from './phone-app'
import { phoneScreens } from './phone-screens'
import { mobileApp } from './start/mobile-app-service'
import { openStore } from './start/open-store'
import { reportBugs } from './start/report-bugs'

export async function startPhoneApp(page: HTMLElement) {
  // Loaded only in a frame: few merchants look at their app on another page.
  const preview = isMainWindow() ? undefined : await import('./start/preview')
  if (preview && !(await preview.checkEmbeddingSite())) return
  appRouter.provide(
    () => new Router<PhoneScreens>(phoneScreens, { fallback: '/', maxHiddenScreens: 3 }),
  )
  cartStore.provide(() => new CartStore('Cart'))
  loginService.provide(() => new LoginService(() => offlineService().systemIsDown()))
  configureClient()
  reportBugs()

  preview?.acceptDesignChanges()
  // On a merchant's site, our screens call functions in other windows, for example to find the shopper's
  // position. The app is a single window, so it provides these functions itself.
  answerSdkCalls()
  setUpStorage()
  registerLocationCalls()
  setUpTrackers()
  answerAccountCalls()
  shareSessionWithTabs()
  reloadAfterSignOut()
  actionsService.provide(appActions)
  // Creates this service now, because it answers the taps on custom elements, like banners.
  appActions()
  orderFlow().start()
  cartLoader().start()

  guardScreens(appRouter())
  closePopupsAndMoveFocus(appRouter())
  closeScreensAfterSignOut(appRouter())
  ignoreSecondTaps(appRouter())
  passSearchesToMerchantFilter(appRouter())
  placeToastsBelowContent()
  mountApp(page)
  const storeOpened = openStoreAtStart()
  pushActions().listenToNotificationTaps(storeOpened)
  await storeOpened
}

/**
 * Opens the app's store. In an app with several stores, this is the store that the shopper chose last. If
 * they haven't chosen a store yet, the app asks them.
 */
async function openStoreAtStart() {
  const configLoaded = mobileApp().initAppInfo()
  await appRouter().start()
  await configLoaded
  if (multiStoreApp().isMultiStoreApp()) await multiStoreApp().initMultiStore()
  else await openStore(appConfig().getParam('storeId'))
}

function configureClient() {
  const client = orvix()
  client.init({ api_key: settings.defaultApiKey })
  client.setAPIHost(client._getQueryString())
  client.setClientOrigin(`app://${settings.bundleId}`)
}

/** On a phone, the native shell sends events to Google Analytics; in a browser, a script does. */
function setUpTrackers() {
  const manager = AnalyticsManager.getInstance()
  if (hasNativeShell()) manager.switchToMobile()
  if (appSettings.googleTrackerId) manager.addGoogleTrackers([appSettings.googleTrackerId])
  collectAnalytics(ids => {
    for (const id of ids) manager.addFacebookPixel(id, settings.facebookAppId)
  })
}

function setUpStorage() {
  const preferences = shellPlugin('preferences')
  if (preferences) storage().initMobile(preferences)
  else storage().initWebMobile()
}

/** Draws the app in the page, in the colours of its last start. */
function mountApp(page: HTMLElement) {
  page.appendChild(document.createElement('style')).id = COLOR_SHEET_ID
  showLastColors(appConfig().getParam('bundleId'))
  mount(PhoneApp, page.appendChild(document.createElement('main')))
}
