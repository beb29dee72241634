import type { MenuTab } from '../../../client/records/app-config'
import { loadWithSpinner } from '../../../shopper/load-with-spinner'
import { inBackground } from '../../../tools/in-background'
import { appRouter, type PhoneScreens } from '../app-router'
import { productsNavigation } from '../browse/products-navigation'
import { rateUs } from '../device/rate-us'

type Action = (tab?: MenuTab) => Promise<unknown>

/** What a tap on these tabs does. A tap on any other tab opens the screen that has the tab's name. */
const TAB_ACTIONS = {
  core: () => productsNavigation().goBackToHome(),
  camera: async () =>
    (await loadWithSpinner(() => import('../browse/scan-barcode')))?.scanBarcode(),
  rateUs: async () => rateUs(),
  allStores: () => appRouter().go('multistore.main'),
  wineClub: tab => appRouter().go('wineClub', { title: tab?.title }),
  container: tab =>
    appRouter().go('core.container', {
      title: tab?.title,
      containerId: tab?.params?.containerId,
    }),
} satisfies Record<string, Action>

/**
 * The names of tabs that the app knows. If a store's configuration has a tab with another name, a tap on it
 * does nothing.
 */
export type TabName = keyof typeof TAB_ACTIONS | keyof PhoneScreens

/** The tab that is marked as active on a screen without a tab of its own. */
const TAB_OF_SCREEN: { [screen: string]: TabName } = {
  paymentForm: 'checkout',
  addressForm: 'checkout',
  creditCardForm: 'checkout',
  confirmation: 'checkout',
  register: 'profile',
}

/** A menu of the app. Its tabs come from the app's configuration. */
export abstract class BaseMenuService {
  protected abstract readonly allTabs: readonly MenuTab[]

  getTabs(): MenuTab[] {
    const visibleTabs = [...this.tabsByName.values()].filter(({ show }) => show)
    return visibleTabs.sort((a, b) => a.position - b.position)
  }

  private get tabsByName() {
    return new Map(this.allTabs.map(tab => [tab.name, this.withCurrentState(tab)]))
  }

  /** Returns a configured tab as it is now: active if the shopper is on its screen. */
  protected withCurrentState(tab: MenuTab): MenuTab {
    const [screen = ''] = appRouter().current?.name.split('.') ?? []
    return { ...tab, active: tab.name === (TAB_OF_SCREEN[screen] ?? screen) }
  }

  /** Called when a tab is tapped: runs the tab's action, or opens its screen. */
  switchItem(name: string) {
    const action = Object.hasOwn(TAB_ACTIONS, name) && (TAB_ACTIONS as Record<string, Action>)[name]
    inBackground(
      action ? action(this.tabsByName.get(name)) : appRouter().go(name as keyof PhoneScreens),
    )
  }
}
