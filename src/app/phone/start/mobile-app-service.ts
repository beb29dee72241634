import { usageStatistics } from '../../../common/send-ping-service'
import { merchantsService } from '../../../models/merchants-service'
import { showWithoutInterrupting } from '../../../pieces/show-without-interrupting'
import { customerService } from '../../../shopper/customer-service'
import { inBackground } from '../../../tools/in-background'
import { withStyleSheet } from '../../../tools/late-scripts'
import { lazyService } from '../../../tools/lazy-service'
import { startSavingLogins } from '../account/saved-login'
import { signInWithCookie } from '../account/session'
import { appConfig } from '../config/app-config-service'
import { coverAppInOutages } from '../covering-messages/cover-app-in-outages'
import { currentStore } from '../current-store'
import { connectPhoneFunctions } from '../device/connect-phone-functions'
import { loadCookies } from '../device/login-cookies'
import type { MessagesFromStore } from '../messages/messages-from-store'
import { pushManager } from '../messages/push-manager'
import { ageCheck } from './age-check'
import { sendAppPing, setUsageReportDetails } from './app-pings'
import { startTracking } from './start-tracking'

/** The store's welcome message appears after this time, so that the shopper sees the store first. */
const WELCOME_DELAY_MS = 1500

/** The steps at the app's start, and each time the app changes to another store. */
class MobileAppService {
  private hasSentAppPing = false

  /** Runs once, at the app's start: restores the login cookies, and then loads the app's configuration. */
  async initAppInfo() {
    coverAppInOutages()
    connectPhoneFunctions()
    await loadCookies()
    await appConfig().initConfig()
    startSavingLogins(() => this.hasSentAppPing && sendAppPing())
    customerService().onChange(customer => usageStatistics().addCustomerData(customer))
    pushManager().onLatePushToken(sendAppPing)
    pushManager().onPushNotificationReceived(message =>
      inBackground(showMessage(messages => messages.show(message, 'Push'))),
    )
    startTracking()
  }

  /**
   * Runs at the app's start, and each time the app changes to another store. Resolves as soon as the app
   * knows whether the shopper is signed in.
   */
  async initClient(storeId: string) {
    await restoreSignIn(storeId)
    inBackground(this.finishOpening(storeId))
  }

  /** Does what can wait until the store is shown. */
  private async finishOpening(storeId: string) {
    // The pop-ups below then open without a delay. If this fails, each of them loads its script again.
    inBackground(loadMessages())
    if (!customerService().loggedIn() && !(await ageCheck().confirmAge())) return
    setUsageReportDetails()
    await pushManager().init().catch(console.error)
    sendAppPing()
    this.hasSentAppPing = true
    const { app_notification } = await merchantsService().getMerchant(storeId)
    if (!app_notification) return
    await showMessage(
      messages => messages.showWelcomeMessage(currentStore().merchant),
      WELCOME_DELAY_MS,
    )
  }
}

export const mobileApp = lazyService(() => new MobileAppService())

/** Loads the pop-ups with the store's messages, and with the question whether the app may send notifications. */
const loadMessages = () =>
  withStyleSheet(import('../messages/messages-from-store'), 'styles/store_notification')

async function showMessage(show: (messages: MessagesFromStore) => void, after?: number) {
  // No tap waits for this script, so the shopper can't try again.
  const { messagesFromStore } = await loadMessages().catch(loadMessages)
  showWithoutInterrupting(() => show(messagesFromStore()), after)
}

/** Finds out whether the shopper is still signed in, and makes them a customer of this store. */
async function restoreSignIn(storeId: string) {
  const shopper = customerService()
  if (!shopper.loggedIn() && !(await signInWithCookie(storeId)))
    console.debug('No user, checking age.')
  if (shopper.loggedIn()) inBackground(shopper.getCustomer()!.associateToMerchant(storeId))
}
