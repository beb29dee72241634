import { tracker } from '../../../bridge/analytics/analytics-dispatcher'
import { service } from '../../../tools/service'
import { appConfig } from '../config/app-config-service'
import { phoneStates } from '../phone-states'
import { MenuTabs } from './menu-tabs'

const WITHOUT = ['checkout', 'paymentForm', 'confirmation', 'chat', 'wineClubCheckout']

/** The bar below the screen, which a store may have besides the side menu. */
class BottomMenuService extends MenuTabs {
  protected get configured() {
    return appConfig().getParam('behaviorConfig').bottom_menu_config ?? []
  }

  /** Where she has to do something else first, or to read to its end, nothing leads away. */
  isShown(): boolean {
    const { name = '' } = phoneStates().current ?? {}
    const isWanted = Boolean(appConfig().getParam('behaviorConfig').bottom_menu)
    return isWanted && !WITHOUT.includes(name)
  }

  override switchItem(name: string) {
    tracker().trackView(`BottomMenu_${name}`, `BottomMenu_${name}`)
    super.switchItem(name)
  }
}

export const bottomMenu = service(() => new BottomMenuService())
