import { tracker } from '../../../bridge/analytics/analytics-dispatcher'
import { customerService } from '../../../shopper/customer-service'
import { withSpinner } from '../../../shopper/with-spinner'
import { inBackground } from '../../../tools/in-background'
import { withTimeout } from '../../../tools/with-timeout'
import type { Router } from '../../../view/router'
import type { HistoryEntryOf } from '../../../view/state-params'
import { PAYMENT_SCREENS } from '../../cart-host'
import { SIGN_IN_SCREENS, signInRedirect } from '../account/sign-in-redirect'
import { multiStoreApp } from '../many-stores/multi-store-app-service'
import { orderFlow } from '../order-flow'
import type { PhoneStates } from '../phone-states'
import { currentStore } from '../store-in-app'

type ScreenName = keyof PhoneStates

/** The screens with which the app can start. */
const START_SCREENS: readonly ScreenName[] = ['core', 'core.views']
/** Screens that need a sign-in. */
const SCREENS_WITH_SIGN_IN: readonly ScreenName[] = [
  ...PAYMENT_SCREENS,
  'confirmation',
  'profile',
  'wineClubCheckout',
  'wineClubSubscriptionInfo',
]
const HOME = { name: 'core.views' } as const

/**
 * For each of these screens, the parameter without which it is empty. The parameter isn't in the URL, so it
 * is gone after a reload. The app then shows the home screen.
 */
const NEEDED_PARAMS: { [Own in ScreenName]?: keyof PhoneStates[Own] } = {
  // The title alone isn't enough: it comes from the URL, so any link to the app could show its own text.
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

/**
 * Screens for the shopper who has ordered or joined a club. The next shopper on this phone must not see them.
 */
const CONFIRMATION_SCREENS: readonly ScreenName[] = ['confirmation', 'wineClubConfirmation']

/** Timeout in ms: how long a tap waits for the answer whether the shopper is still signed in. */
const SIGN_IN_TIMEOUT_MS = 3000

/** Leads the shopper to another screen where the requested one can't be shown, for example to the sign-in. */
export function guardScreens(states: Router<PhoneStates>) {
  states.addGuard(async (to, from) => {
    if (!from) return START_SCREENS.includes(to.name) ? undefined : { name: 'core' }
    // The state `core` alone is only for the app's start, while no store is known.
    if (to.name === 'core' && from.name !== 'core') return HOME
    const isAtStore = currentStore().merchant.id || !multiStoreApp().isMultiStoreApp()
    if (!isAtStore && !to.name.startsWith('multistore')) return { name: 'multistore.main' }
    // The app's start ends here: it was in `core` until a store was open.
    if (to.name === 'core') return HOME
    // A visit in the history means "back", which would lead from a placed order to its payment.
    if (from.name === 'confirmation' && states.entries.includes(to)) return HOME
    if (hasNothingForShopper(to)) return HOME
    if (SCREENS_WITH_SIGN_IN.includes(to.name) && !(await isSignedIn())) {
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
  states.onStateChange((to, from) => signInRedirect().updateTarget(to, from))
}

/** Whether the screen would be empty, or show another shopper's order or membership. */
function hasNothingForShopper({ name, params }: HistoryEntryOf<PhoneStates>) {
  const needed = NEEDED_PARAMS[name]
  if (!needed) return false
  const value = params[needed]
  return (
    !value ||
    (CONFIRMATION_SCREENS.includes(name) &&
      !orderFlow().belongsToShopper(value as PhoneStates['confirmation']['order']))
  )
}

async function isSignedIn() {
  const shopper = customerService()
  if (shopper.signInStatus() === 'unknown')
    await withSpinner(() => withTimeout(SIGN_IN_TIMEOUT_MS, shopper.waitUntilKnown()))
  return shopper.loggedIn()
}
