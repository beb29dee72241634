import { customerService } from '../../../shopper/customer-service'
import { loginService } from '../../../shopper/login-service'
import { service } from '../../../tools/service'
import { unheard } from '../../../tools/unheard'
import { tellOfStandstill } from '../dead-ends/standstill'
import { loadCookies } from '../device/login-cookies'
import { prepareDevice } from '../device/prepare-device'
import { appConfig } from '../settings/app-config-service'
import { ageCheck } from './age-check'
import { countStart } from './count-start'
import { keepLogin } from './keep-login'

/** What happens when the app opens, and when its shopper comes to a store. */
export class MobileAppService {
  /** Once, before anything else. Afterwards the app knows what it is, and may ask who she is. */
  async initAppInfo() {
    tellOfStandstill()
    prepareDevice()
    await Promise.all([loadCookies(), appConfig().initConfig()])
    keepLogin()
    countStart()
  }

  /** At every store, the first one included. Answers as soon as it is known who she is. */
  async initClient() {
    await signIn(appConfig().getParam('storeId'))
    unheard(this.greet())
  }

  private async greet() {
    if (!customerService().loggedIn()) await ageCheck().isOfAge()
  }
}

export const mobileApp = service(() => new MobileAppService())

/** She may be signed in from the last time. A store that she comes to knows her as its customer. */
async function signIn(storeId: string) {
  const shopper = customerService()
  if (!shopper.loggedIn())
    await loginService()
      .cookieLogin(storeId)
      .catch(() => console.debug('No user, checking age.'))
  const customer = shopper.getCustomer()
  if (shopper.loggedIn() && customer) unheard(customer.associateToMerchant(storeId))
}
