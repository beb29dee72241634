import { watchSession } from '../../account/customer-profile-session'
import { customerService } from '../../shopper/customer-service'
import { loginService } from '../../shopper/login-service'
import { singleFlight } from '../../tools/single-flight'
import { currentStore } from './store-in-app'

/** Notices when the shopper's login has run out, or another tab has signed her in or out. */
export function followSession() {
  const look = singleFlight(() =>
    loginService()
      .cookieLogin(currentStore().merchant.id)
      .catch(() => null),
  )
  const tellOtherTabs = watchSession(look)
  const shopper = customerService()
  let whose: string | undefined
  shopper.onChange(customer => {
    if (shopper.whoIsIt() === 'not known yet') return
    const now = customer?.id ?? 'nobody'
    if (whose && whose !== now) tellOtherTabs()
    whose = now
  })
}
