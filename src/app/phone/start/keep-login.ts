import { storage } from '../../../common/storage-service'
import { customerService } from '../../../shopper/customer-service'
import { inTurn } from '../../../tools/in-turn'
import { unheard } from '../../../tools/unheard'
import { clearInAppBrowser } from '../device/in-app-browser'
import { forgetCookies, saveCookies } from '../device/login-cookies'

/** With it begins the form of whoever has to say again who she is. */
const EMAIL = 'last_logged_in_email'

/** The phone knows at the next start who has signed in, however she did, and forgets who signs out. */
export function keepLogin(onSignIn: () => void) {
  const changes = inTurn()
  let known: string | undefined
  customerService().onChange(customer => {
    const id = customer?.id
    if (id === known) return
    known = id
    if (id) {
      unheard(changes(saveCookies))
      if (customer.email) unheard(storage().store(EMAIL, customer.email))
      onSignIn()
    } else {
      unheard(changes(forgetCookies))
      unheard(storage().remove(EMAIL))
      clearInAppBrowser()
    }
  })
}
