import { tracker } from '../../../bridge/analytics/analytics-dispatcher'
import type { MenuTab } from '../../../client/records/app-config'
import { customerService } from '../../../shopper/customer-service'
import { service } from '../../../tools/service'
import { appConfig } from '../config/app-config-service'
import { nativeShell } from '../device/native-shell-service'
import { hasRateUs } from '../device/rate-us'
import { currentStore } from '../store-in-app'
import { BaseMenuService, type TabName } from './base-menu-service'

/** Tabs that not every phone has, not every store, or not every shopper. */
const FOLLOWING: { [Name in TabName]?: () => Partial<MenuTab> | undefined } = {
  camera: () => (nativeShell().isPhone() ? { show: true } : undefined),
  rateUs: () => (hasRateUs() ? { show: true } : undefined),
  allStores: () => (appConfig().getParam('storeIds') ? { show: true } : undefined),
  wineClub() {
    const { enabled, name } = currentStore().merchant.wine_club ?? {}
    return enabled && name ? { show: true, title: name } : undefined
  },
  share() {
    const { enabled, amount, percentage } = currentStore().merchant.referral_program ?? {}
    const title = amount && !percentage && { title: `Get $${amount}` }
    return { show: Boolean(enabled), ...title }
  },
  giftCard: () => (sideMenu().isSignedOut ? { show: false } : undefined),
}

/** The menu that slides in from the left. */
class SideMenuService extends BaseMenuService {
  isOpen = false
  private hadShopper = false

  constructor() {
    super()
    customerService().onChange(() => {
      this.hadShopper ||= customerService().loggedIn()
    })
  }

  /** Whether somebody has signed out since the app was opened. Who has not signed in yet is a guest. */
  get isSignedOut(): boolean {
    return this.hadShopper && !customerService().loggedIn()
  }

  protected get configured() {
    return appConfig().getParam('sideMenuTabs')
  }

  protected override asItIsNow(tab: MenuTab) {
    const follows = Object.hasOwn(FOLLOWING, tab.name) && FOLLOWING[tab.name as TabName]?.()
    return { ...super.asItIsNow(tab), ...follows }
  }

  toggleLeft() {
    this.isOpen = !this.isOpen
  }

  closeLeft() {
    this.isOpen = false
  }

  switchTab(name: string) {
    tracker().trackView(`SideMenu_${name}`, `SideMenu_${name}`)
    this.switchItem(name)
    this.closeLeft()
  }
}

export const sideMenu = service(() => new SideMenuService())
