import type { MenuTab } from '../../../client/records/app-config'
import { loadForTap } from '../../../shopper/load-for-tap'
import { inBackground } from '../../../tools/in-background'
import { productsNavigation } from '../browse/products-navigation'
import { rateUs } from '../device/rate-us'
import { type PhoneStates, phoneStates } from '../phone-states'

type Act = (tab?: MenuTab) => Promise<unknown>

/** Tabs that are more than a way to the screen of their name. */
const ACTIONS = {
  core: () => productsNavigation().goBackToHome(),
  camera: async () => (await loadForTap(() => import('../browse/scan-barcode')))?.scanBarcode(),
  rateUs: async () => rateUs(),
  allStores: () => phoneStates().go('multistore.main'),
  wineClub: tab => phoneStates().go('wineClub', { title: tab?.title }),
  container: tab =>
    phoneStates().go('core.container', {
      title: tab?.title,
      containerId: tab?.params?.containerId,
    }),
} satisfies Record<string, Act>

/** What a tab can be called. A store's own configuration may name others, which lead nowhere. */
export type TabName = keyof typeof ACTIONS | keyof PhoneStates

/** Screens that belong to another one's tab. */
const IN_TAB: { [screen: string]: TabName } = {
  paymentForm: 'checkout',
  addressForm: 'checkout',
  creditCardForm: 'checkout',
  confirmation: 'checkout',
  register: 'profile',
}

/** The tabs of one menu: what the app's configuration says of them, and what is true at the moment. */
export abstract class BaseMenuService {
  protected abstract readonly configured: readonly MenuTab[]

  /** Those that show, from the first to the last. */
  getTabs(): MenuTab[] {
    const shown = [...this.byName.values()].filter(({ show }) => show)
    return shown.sort((a, b) => a.position - b.position)
  }

  private get byName() {
    return new Map(this.configured.map(tab => [tab.name, this.asItIsNow(tab)]))
  }

  protected asItIsNow(tab: MenuTab): MenuTab {
    const [screen = ''] = phoneStates().current?.name.split('.') ?? []
    return { ...tab, active: tab.name === (IN_TAB[screen] ?? screen) }
  }

  /** Does what a tap on the tab promises. */
  switchItem(name: string) {
    const act = Object.hasOwn(ACTIONS, name) && (ACTIONS as Record<string, Act>)[name]
    inBackground(act ? act(this.byName.get(name)) : phoneStates().go(name as keyof PhoneStates))
  }
}
