import { tracker } from '../../../bridge/analytics/analytics-dispatcher'
import { customerService } from '../../../shopper/customer-service'
import { withSpinner } from '../../../shopper/with-spinner'
import { inBackground } from '../../../tools/in-background'
import { withTimeout } from '../../../tools/with-timeout'
import type { VisitOf } from '../../../view/state-params'
import type { States } from '../../../view/states'
import { PAYMENT } from '../../cart-host'
import { SIGN_IN_SCREENS, signInRedirect } from '../account/sign-in-redirect'
import { multiStoreApp } from '../many-stores/multi-store-app-service'
import { orderShell } from '../order-shell'
import type { PhoneStates } from '../phone-states'
import { currentStore } from '../store-in-app'

type Name = keyof PhoneStates

const FIRST: readonly Name[] = ['core', 'core.views']
const FOR_SHOPPERS: readonly Name[] = [
  ...PAYMENT,
  'confirmation',
  'profile',
  'wineClubCheckout',
  'wineClubSubscriptionInfo',
]
const HOME = { name: 'core.views' } as const

/** What a screen is about, where no address holds it: after a reload it is gone. */
const ABOUT: { [Own in Name]?: keyof PhoneStates[Own] } = {
  // Its title stands in the address, where any page that has opened the app can write one.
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

/** These are also gone for whoever comes after the one who has ordered or joined. */
const HERS: readonly Name[] = ['confirmation', 'wineClubConfirmation']

/** So long a tap waits for the app to know who was signed in when it was closed. */
const GREETED_WITHIN = 3000

/** Who may go where, and what happens on the way. */
export function guardScreens(states: States<PhoneStates>) {
  states.addGuard(async (to, from) => {
    if (!from) return FIRST.includes(to.name) ? undefined : { name: 'core' }
    // There the app waits for its first store.
    if (to.name === 'core' && from.name !== 'core') return HOME
    const isAtStore = currentStore().merchant.id || !multiStoreApp().isMultiStoreApp()
    if (!isAtStore && !to.name.startsWith('multistore')) return { name: 'multistore.main' }
    // By itself it is only the look of the start.
    if (to.name === 'core') return HOME
    // The way back from an order would lead to its payment. A tap leads where it points.
    if (from.name === 'confirmation' && states.visits.includes(to)) return HOME
    if (lacksSubject(to)) return HOME
    if (FOR_SHOPPERS.includes(to.name) && !(await isSignedIn())) {
      tracker().trackView(`Login from: ${to.name}`, 'login')
      signInRedirect().setTarget(to)
      return { name: 'login' }
    }
    return SIGN_IN_SCREENS.includes(to.name) && customerService().loggedIn()
      ? { name: 'profile' }
      : undefined
  })
  // A login may run out. What leads to an order or into a club knows by itself where to go then.
  customerService().onChange(customer => {
    if (!customer && states.current?.name === 'profile') inBackground(states.go(HOME.name))
  })
  states.onStateChange((to, from) => signInRedirect().follow(to, from))
}

function lacksSubject({ name, params }: VisitOf<PhoneStates>) {
  const about = ABOUT[name]
  if (!about) return false
  const subject = params[about]
  return (
    !subject ||
    (HERS.includes(name) &&
      !orderShell().belongsToShopper(subject as PhoneStates['confirmation']['order']))
  )
}

async function isSignedIn() {
  const shopper = customerService()
  if (shopper.whoIsIt() === 'not known yet')
    await withSpinner(() => withTimeout(GREETED_WITHIN, shopper.waitUntilKnown()))
  return shopper.loggedIn()
}
