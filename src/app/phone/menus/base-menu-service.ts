import type { MenuTab } from '../../../client/records/app-config'
import { loadWithSpinner } from '../../../shopper/load-with-spinner'
import { inBackground } from '../../../tools/in-background'
import { productsNavigation } from '../browse/products-navigation'
import { rateUs } from '../device/rate-us'
import { appNavigation, type PhoneStates } from '../phone-states'

type Action = (tab?: MenuTab) => Promise<unknown>

/** What a tap on these tabs does. All other tabs open the screen that has the tab's name. */
const TAB_ACTIONS = {
  core: () => productsNavigation().goBackToHome(),
  camera: async () =>
    (await loadWithSpinner(() => import('../browse/scan-barcode')))?.scanBarcode(),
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

/** For screens without a tab of their own: the tab that is marked as active. */
const TAB_OF_SCREEN: { [screen: string]: TabName } = {
  paymentForm: 'checkout',
  addressForm: 'checkout',
  creditCardForm: 'checkout',
  confirmation: 'checkout',
  register: 'profile',
}

/** A menu of the app. Its tabs come from the app's configuration. */
export abstract class BaseMenuService {
  /** The tabs of the app's configuration, visible or not. */
  protected abstract readonly allTabs: readonly MenuTab[]

  /** The visible tabs, in their order. */
  getTabs(): MenuTab[] {
    const visibleTabs = [...this.tabsByName.values()].filter(({ show }) => show)
    return visibleTabs.sort((a, b) => a.position - b.position)
  }

  private get tabsByName() {
    return new Map(this.allTabs.map(tab => [tab.name, this.adaptTab(tab)]))
  }

  protected adaptTab(tab: MenuTab): MenuTab {
    const [screen = ''] = appNavigation().current?.name.split('.') ?? []
    return { ...tab, active: tab.name === (TAB_OF_SCREEN[screen] ?? screen) }
  }

  /** Does what a tapped tab is for: runs its action, or opens its screen. */
  switchItem(name: string) {
    const action = Object.hasOwn(TAB_ACTIONS, name) && (TAB_ACTIONS as Record<string, Action>)[name]
    inBackground(
      action ? action(this.tabsByName.get(name)) : appNavigation().go(name as keyof PhoneStates),
    )
  }
}
