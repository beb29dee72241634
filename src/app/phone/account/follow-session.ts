import { lookUntilKnown, watchSession } from '../../../account/customer-profile-session'
import { customerService } from '../../../shopper/customer-service'
import { loginService } from '../../../shopper/login-service'
import { unheard } from '../../../tools/unheard'
import { phoneStates } from '../phone-states'
import { currentStore } from '../store-in-app'
import { SIGN_IN, signInWay } from './sign-in-way'

/** Finds out who is signed in, from the last time or by another tab. */
export const recognise = lookUntilKnown(async (storeId: string) => {
  const customer = await loginService().cookieLogin(storeId)
  // She may have been asked to sign in meanwhile.
  const isAsked = SIGN_IN.includes(phoneStates().current?.name ?? '')
  if (customer && isAsked) unheard(signInWay().signedIn())
  return customer
})

/** Notices when the shopper's login has run out, or another tab has signed her in or out. */
export function followSession() {
  const tellOtherTabs = watchSession(() => recognise(currentStore().merchant.id))
  const shopper = customerService()
  let whose: string | undefined
  shopper.onChange(customer => {
    if (shopper.whoIsIt() === 'not known yet') return
    const now = customer?.id ?? 'nobody'
    if (whose && whose !== now) tellOtherTabs()
    whose = now
  })
}
