import { tracker } from '../../../bridge/analytics/analytics-dispatcher'
import { lazyService } from '../../../tools/lazy-service'
import type { PublicText } from '../../../tools/public-text'
import { PAYMENT_SCREENS } from '../../cart-host'
import { appRouter } from '../app-router'
import { appConfig } from '../config/app-config-service'
import { BaseMenuService } from './base-menu-service'

/** Screens without a bottom menu, so that the shopper isn't distracted there. */
const SCREENS_WITHOUT_MENU: readonly string[] = [
  'checkout',
  ...PAYMENT_SCREENS,
  'confirmation',
  'chat',
  'wineClubCheckout',
]

/** The menu at the lower end of the screen, which some stores have besides the side menu. */
class BottomMenuService extends BaseMenuService {
  protected get allTabs() {
    return appConfig().getParam('behaviorConfig').bottom_menu_config ?? []
  }

  isShown(): boolean {
    const { name = '' } = appRouter().current ?? {}
    const isWanted = Boolean(appConfig().getParam('behaviorConfig').bottom_menu)
    return isWanted && !SCREENS_WITHOUT_MENU.includes(name)
  }

  override switchItem(name: string) {
    const view = `BottomMenu_${name}` as PublicText
    tracker().trackView(view, view)
    super.switchItem(name)
  }
}

export const bottomMenu = lazyService(() => new BottomMenuService())
