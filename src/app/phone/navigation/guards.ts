import { tracker } from '../../../bridge/analytics/analytics-dispatcher'
import { customerService } from '../../../shopper/customer-service'
import { withSpinner } from '../../../shopper/with-spinner'
import { inBackground } from '../../../tools/in-background'
import { waitAtMost } from '../../../tools/wait-at-most'
import type { Router } from '../../../view/router'
import type { HistoryEntryOf } from '../../../view/state-params'
import { PAYMENT_SCREENS } from '../../cart-host'
import { SIGN_IN_SCREENS, signInRedirect } from '../account/sign-in-redirect'
import type { PhoneScreens } from '../app-router'
import { currentStore } from '../current-store'
import { multiStoreApp } from '../many-stores/multi-store-app-service'
import { orderFlow } from '../order-flow'

type ScreenName = keyof PhoneScreens

const START_SCREENS: readonly ScreenName[] = ['core', 'core.views']
const CUSTOMERS_ONLY_SCREENS: readonly ScreenName[] = [
  ...PAYMENT_SCREENS,
  'confirmation',
  'profile',
  'wineClubCheckout',
  'wineClubSubscriptionInfo',
]
const HOME = { name: 'core.views' } as const

/**
 * Each of these screens needs a parameter that isn't in the URL. After a reload the parameter is missing, so
 * the app shows the home screen instead.
 */
const NEEDED_PARAMS: { [Own in ScreenName]?: keyof PhoneScreens[Own] } = {
  // This screen's title is in its URL, so a stranger's link could show their own text in the app. But the
  // `containerId` is never in a URL: links lead to the home screen instead.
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
 * Only the shopper who has ordered or joined a club may see these screens, not the next shopper on this
 * phone.
 */
const CONFIRMATION_SCREENS: readonly ScreenName[] = ['confirmation', 'wineClubConfirmation']

/** A tap waits only this long for the answer whether the shopper is still signed in. */
const SIGN_IN_CHECK_TIMEOUT_MS = 3000

/**
 * From now on, opens another screen if the requested screen can't be shown: for example the sign-in, if the
 * screen is only for customers.
 */
export function guardScreens(router: Router<PhoneScreens>) {
  router.addGuard(async (to, from) => {
    if (!from) return START_SCREENS.includes(to.name) ? undefined : { name: 'core' }
    const isAtStore = currentStore().merchant.id || !multiStoreApp().isMultiStoreApp()
    if (!isAtStore && !to.name.startsWith('multistore')) return { name: 'multistore.main' }
    // `core` shows placeholders while the app starts. After that, `core` leads to the home screen.
    if (to.name === 'core') return HOME
    // After an order, "back" would lead to the payment, so the home screen opens instead.
    if (from.name === 'confirmation' && router.historyEntries.includes(to)) return HOME
    if (mustStayClosed(to)) return HOME
    if (CUSTOMERS_ONLY_SCREENS.includes(to.name) && !(await isSignedIn())) {
      tracker().trackView(`Login from: ${to.name}`, 'login')
      signInRedirect().setTarget(to)
      return { name: 'login' }
    }
    return SIGN_IN_SCREENS.includes(to.name) && customerService().loggedIn()
      ? { name: 'profile' }
      : undefined
  })
  // After a sign-out or when the login expires, the profile closes. The payment itself leads back to the cart,
  // and a club's checkout to the sign-in.
  customerService().onChange(customer => {
    if (!customer && router.current?.name === 'profile') inBackground(router.go(HOME.name))
  })
  router.onStateChange((to, from) => signInRedirect().onScreenChange(to, from))
}

/** Whether the screen would be empty, or show another shopper's order or membership. */
function mustStayClosed({ name, params }: HistoryEntryOf<PhoneScreens>) {
  const needed = NEEDED_PARAMS[name]
  if (!needed) return false
  const value = params[needed]
  return (
    !value ||
    (CONFIRMATION_SCREENS.includes(name) &&
      !orderFlow().belongsToShopper(value as PhoneScreens['confirmation']['order']))
  )
}

async function isSignedIn() {
  const shopper = customerService()
  if (shopper.signInStatus() === 'unknown')
    await withSpinner(() => waitAtMost(SIGN_IN_CHECK_TIMEOUT_MS, shopper.waitForSignInStatus()))
  return shopper.loggedIn()
}
