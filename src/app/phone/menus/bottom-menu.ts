import { tracker } from '../../../bridge/analytics/analytics-dispatcher'
import { service } from '../../../tools/service'
import { PAYMENT } from '../../cart-host'
import { appConfig } from '../config/app-config-service'
import { phoneStates } from '../phone-states'
import { BaseMenuService } from './base-menu-service'

const WITHOUT: readonly string[] = [
  'checkout',
  ...PAYMENT,
  'confirmation',
  'chat',
  'wineClubCheckout',
]

/** The bar below the screen, which a store may have besides the side menu. */
class BottomMenuService extends BaseMenuService {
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
