import type { MenuTab } from '../../../client/records/app-config'
import { loadForTap } from '../../../shopper/load-for-tap'
import { inBackground } from '../../../tools/in-background'
import { productsNavigation } from '../browse/products-navigation'
import { rateUs } from '../device/rate-us'
import { appNavigation, type PhoneStates } from '../phone-states'

type Action = (tab?: MenuTab) => Promise<unknown>

/** The actions of tabs that don't just open the screen of their name. */
const TAB_ACTIONS = {
  core: () => productsNavigation().goBackToHome(),
  camera: async () => (await loadForTap(() => import('../browse/scan-barcode')))?.scanBarcode(),
  rateUs: async () => rateUs(),
  allStores: () => appNavigation().go('multistore.main'),
  wineClub: tab => appNavigation().go('wineClub', { title: tab?.title }),
  container: tab =>
    appNavigation().go('core.container', {
      title: tab?.title,
      containerId: tab?.params?.containerId,
    }),
} satisfies Record<string, Action>

/** The names that a tab can have. A tab with an unknown name, from a store's configuration, does nothing. */
export type TabName = keyof typeof TAB_ACTIONS | keyof PhoneStates

/** Screens without a tab of their own, with the tab that is marked as active instead. */
const TAB_OF_SCREEN: { [screen: string]: TabName } = {
  paymentForm: 'checkout',
  addressForm: 'checkout',
  creditCardForm: 'checkout',
  confirmation: 'checkout',
  register: 'profile',
}

/** A menu: the tabs of the app's configuration, and which of them are visible and active at the moment. */
export abstract class BaseMenuService {
  protected abstract readonly allTabs: readonly MenuTab[]

  /** The visible tabs, in their order. */
  getTabs(): MenuTab[] {
    const shown = [...this.byName.values()].filter(({ show }) => show)
    return shown.sort((a, b) => a.position - b.position)
  }

  private get byName() {
    return new Map(this.allTabs.map(tab => [tab.name, this.withCurrentState(tab)]))
  }

  protected withCurrentState(tab: MenuTab): MenuTab {
    const [screen = ''] = appNavigation().current?.name.split('.') ?? []
    return { ...tab, active: tab.name === (TAB_OF_SCREEN[screen] ?? screen) }
  }

  /** Runs the action of a tapped tab, or opens its screen. */
  switchItem(name: string) {
    const action = Object.hasOwn(TAB_ACTIONS, name) && (TAB_ACTIONS as Record<string, Action>)[name]
    inBackground(
      action ? action(this.byName.get(name)) : appNavigation().go(name as keyof PhoneStates),
    )
  }
}
