import { tracker } from '../../../bridge/analytics/analytics-dispatcher'
import type { MenuTab } from '../../../client/records/app-config'
import { customerService } from '../../../shopper/customer-service'
import { lazyService } from '../../../tools/lazy-service'
import { shortMoney } from '../../../tools/money'
import type { PublicText } from '../../../tools/public-text'
import { appConfig } from '../config/app-config-service'
import { currentStore } from '../current-store'
import { nativeShell } from '../device/native-shell-service'
import { hasRateUs } from '../device/rate-us'
import { BaseMenuService, type TabName } from './base-menu-service'

/**
 * Changes configured tabs for this phone, store or shopper. For example, the tab `camera` shows on phones,
 * because they can scan barcodes.
 */
const TAB_OVERRIDES: { [Name in TabName]?: () => Partial<MenuTab> | undefined } = {
  camera: () => (nativeShell().isPhone() ? { show: true } : undefined),
  rateUs: () => (hasRateUs() ? { show: true } : undefined),
  allStores: () => (appConfig().getParam('storeIds') ? { show: true } : undefined),
  wineClub() {
    const { enabled, name } = currentStore().merchant.wine_club ?? {}
    return enabled && name ? { show: true, title: name } : undefined
  },
  share() {
    const { enabled, amount, percentage } = currentStore().merchant.referral_program ?? {}
    const title = amount && !percentage && { title: `Get ${shortMoney(amount)}` }
    return { show: Boolean(enabled), ...title }
  },
  giftCard: () => (sideMenu().hasSignedOut ? { show: false } : undefined),
}

/** The menu that slides in from the left. */
class SideMenuService extends BaseMenuService {
  isOpen = false
  private hasBeenSignedIn = false

  constructor() {
    super()
    customerService().onChange(() => {
      this.hasBeenSignedIn ||= customerService().loggedIn()
    })
  }

  /** Whether a shopper has signed out since the app's start. False for a guest who hasn't signed in yet. */
  get hasSignedOut(): boolean {
    return this.hasBeenSignedIn && !customerService().loggedIn()
  }

  protected get allTabs() {
    return appConfig().getParam('sideMenuTabs')
  }

  protected override withCurrentState(tab: MenuTab) {
    const changes = Object.hasOwn(TAB_OVERRIDES, tab.name) && TAB_OVERRIDES[tab.name as TabName]?.()
    return { ...super.withCurrentState(tab), ...changes }
  }

  toggleLeft() {
    this.isOpen = !this.isOpen
  }

  closeLeft() {
    this.isOpen = false
  }

  /** Called when a tab is tapped: runs the tab's action or opens its screen, and closes the menu. */
  switchTab(name: string) {
    const view = `SideMenu_${name}` as PublicText
    tracker().trackView(view, view)
    this.switchItem(name)
    this.closeLeft()
  }
}

export const sideMenu = lazyService(() => new SideMenuService())
