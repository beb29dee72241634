import { pings } from '../../../common/send-ping-service'
import { merchants } from '../../../models/merchants-service'
import { whenUninterrupted } from '../../../pieces/when-uninterrupted'
import { customerService } from '../../../shopper/customer-service'
import { inBackground } from '../../../tools/in-background'
import { service } from '../../../tools/service'
import { findSignedInShopper } from '../account/follow-session'
import { keepLogin } from '../account/keep-login'
import { appConfig } from '../config/app-config-service'
import { showOutages } from '../dead-ends/show-outages'
import { loadCookies } from '../device/login-cookies'
import { prepareDevice } from '../device/prepare-device'
import { push } from '../messages/push'
import { storeMessages } from '../messages/store-messages'
import { currentStore } from '../store-in-app'
import { ageCheck } from './age-check'
import { sendAppPing, setPingDetails } from './app-pings'
import { trackAppStart } from './track-app-start'

/** In ms: she sees the store before it speaks to her. */
const BEFORE_MESSAGE = 1500

/** What happens when the app opens, and when its shopper comes to a store. */
class MobileAppService {
  private hasBegun = false

  /** Once, before anything else. Afterwards the app knows what it is, and may ask who she is. */
  async initAppInfo() {
    showOutages()
    prepareDevice()
    await loadCookies()
    await appConfig().initConfig()
    keepLogin(() => this.hasBegun && sendAppPing())
    customerService().onChange(customer => pings().addCustomerData(customer))
    push().onLatePushToken(sendAppPing)
    push().onPushNotificationReceived(message =>
      whenUninterrupted(() => storeMessages().show(message, 'Push')),
    )
    trackAppStart()
  }

  /** At every store, the first one included. Answers as soon as it is known who she is. */
  async initClient(storeId: string) {
    await signIn(storeId)
    inBackground(this.welcome(storeId))
  }

  private async welcome(storeId: string) {
    if (!customerService().loggedIn() && !(await ageCheck().confirmAge())) return
    setPingDetails()
    await push().init().catch(console.error)
    sendAppPing()
    this.hasBegun = true
    await merchants().getMerchant(storeId)
    whenUninterrupted(
      () => storeMessages().showWelcomeMessage(currentStore().merchant),
      BEFORE_MESSAGE,
    )
  }
}

export const mobileApp = service(() => new MobileAppService())

/** She may be signed in from the last time. A store that she comes to knows her as its customer. */
async function signIn(storeId: string) {
  const shopper = customerService()
  if (!shopper.loggedIn() && !(await findSignedInShopper(storeId)))
    console.debug('No user, checking age.')
  if (shopper.loggedIn()) inBackground(shopper.getCustomer()!.associateToMerchant(storeId))
}
