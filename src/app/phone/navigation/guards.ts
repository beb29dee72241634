import { tracker } from '../../../bridge/analytics/analytics-dispatcher'
import { customerService } from '../../../shopper/customer-service'
import { withSpinner } from '../../../shopper/with-spinner'
import { inBackground } from '../../../tools/in-background'
import { withTimeout } from '../../../tools/with-timeout'
import type { VisitOf } from '../../../view/state-params'
import type { States } from '../../../view/states'
import { PAYMENT_STATES } from '../../cart-host'
import { SIGN_IN_SCREENS, signInRedirect } from '../account/sign-in-redirect'
import { multiStoreApp } from '../many-stores/multi-store-app-service'
import { orderShell } from '../order-shell'
import type { PhoneStates } from '../phone-states'
import { currentStore } from '../store-in-app'

type Name = keyof PhoneStates

/** The screens with which the app can start. */
const START_SCREENS: readonly Name[] = ['core', 'core.views']
/** Screens that need a sign-in. */
const CUSTOMER_SCREENS: readonly Name[] = [
  ...PAYMENT_STATES,
  'confirmation',
  'profile',
  'wineClubCheckout',
  'wineClubSubscriptionInfo',
]
const HOME = { name: 'core.views' } as const

/**
 * The parameter without which a screen is empty. It isn't in the address, so it is gone after a reload.
 * The app then shows the home screen.
 */
const NEEDED_PARAMS: { [Own in Name]?: keyof PhoneStates[Own] } = {
  // The title alone isn't enough: it comes from the address, which any link to the app can set.
  'core.container': 'containerId',
  'core.product': 'product',
  'core.barcodeNotInStock': 'otherProducts',
  confirmation: 'order',
  club: 'club',
  wineClubCheckout: 'club',
  wineClubSubscriptionInfo: 'club',
  wineClubConfirmation: 'data',
  singleRecipe: 'recipe',
}

/** Screens that only the shopper who has ordered or joined may see, not the next one on this phone. */
const PERSONAL_SCREENS: readonly Name[] = ['confirmation', 'wineClubConfirmation']

/** Timeout in ms: how long a tap waits until it is known whether the shopper is still signed in. */
const SIGN_IN_TIMEOUT = 3000

/** Leads the shopper to another screen where the requested one can't be shown, for example to the sign-in. */
export function guardScreens(states: States<PhoneStates>) {
  states.addGuard(async (to, from) => {
    if (!from) return START_SCREENS.includes(to.name) ? undefined : { name: 'core' }
    // The state `core` alone is only for the app's start, while no store is known.
    if (to.name === 'core' && from.name !== 'core') return HOME
    const isAtStore = currentStore().merchant.id || !multiStoreApp().isMultiStoreApp()
    if (!isAtStore && !to.name.startsWith('multistore')) return { name: 'multistore.main' }
    // From `core` itself, too, now that a store is open.
    if (to.name === 'core') return HOME
    // A visit in the history means "back", which would lead from a placed order to its payment.
    if (from.name === 'confirmation' && states.visits.includes(to)) return HOME
    if (isEmptyOrForeign(to)) return HOME
    if (CUSTOMER_SCREENS.includes(to.name) && !(await isSignedIn())) {
      tracker().trackView(`Login from: ${to.name}`, 'login')
      signInRedirect().setTarget(to)
      return { name: 'login' }
    }
    return SIGN_IN_SCREENS.includes(to.name) && customerService().loggedIn()
      ? { name: 'profile' }
      : undefined
  })
  // When the login expires, the profile closes. Checkout and wine clubs ask for a new sign-in by themselves.
  customerService().onChange(customer => {
    if (!customer && states.current?.name === 'profile') inBackground(states.go(HOME.name))
  })
  states.onStateChange((to, from) => signInRedirect().follow(to, from))
}

/** Whether the screen would be empty, or show another shopper's order or membership. */
function isEmptyOrForeign({ name, params }: VisitOf<PhoneStates>) {
  const needed = NEEDED_PARAMS[name]
  if (!needed) return false
  const value = params[needed]
  return (
    !value ||
    (PERSONAL_SCREENS.includes(name) &&
      !orderShell().belongsToShopper(value as PhoneStates['confirmation']['order']))
  )
}

async function isSignedIn() {
  const shopper = customerService()
  if (shopper.whoIsIt() === 'not known yet')
    await withSpinner(() => withTimeout(SIGN_IN_TIMEOUT, shopper.waitUntilKnown()))
  return shopper.loggedIn()
}
