import { pellmoraWidget } from '../../bridge/pellmora-widget'
import { toKebabCase } from '../../tools/to-kebab-case'
import type { CartWidget } from '../../widgets/cart-widget'
import type { CustomerProfileWidget } from '../../widgets/customer-profile-widget'
import { Panel } from '../../widgets/panel'
import type { WineClubWidget } from '../../widgets/wine-club-widget'
import { type PanelName, type PanelWidgets, panelOf } from '../panels/panel-definition'
import { sidePanels } from '../panels/side-panels'
import { addPanelSlots, canShowPanel } from '../panels/slots'
import { togglePanel } from '../panels/toggle-panel'
import { PageDeployer } from './page-deployer'

interface ClubsPageWidgets {
  cartWidget?: CartWidget
  customerProfileWidget?: CustomerProfileWidget
  wineClubWidget?: WineClubWidget
}

declare module '../../bridge/pellmora-widget' {
  interface SdkGlobal extends ClubsPageWidgets {
    cartWidgetContainer?: SdkGlobal['cartContainer']
    customerProfileWidgetContainer?: SdkGlobal['cartContainer']
    wineClubWidgetContainer?: SdkGlobal['cartContainer']
  }
}

/** The base of the two classes that place a store's wine clubs on a merchant's page. */
export abstract class ClubsDeployer extends PageDeployer {
  readonly closesOtherPanels = true
  readonly opensOnlyPopUps = true
  private markSlotsAdded = () => {}
  private readonly slotsAdded = new Promise<void>(resolve => {
    this.markSlotsAdded = resolve
  })

  /** This page's name for the backend and analytics, and not a URL's origin. */
  getOrigin() {
    return `app://wineclub.${this.getMerchantId()}`
  }

  /**
   * Opens or closes the panel with the clubs, if the page has one. Merchants' code may call this before the
   * page is ready: the call then waits.
   */
  async toggle() {
    await this.slotsAdded
    if (canShowPanel('wineClub')) await togglePanel('wineClub', true)
  }

  /** Reports a page view to analytics, and adds empty elements in which the panels are placed later. */
  protected setUpClubsPage(panels: readonly PanelName[]) {
    this.setUpPage('WineClub', 'wine_club')
    addPanelSlots('pellmora-wine-club-containers', panels, document.body, true)
    sidePanels().addDeployer(this)
    this.markSlotsAdded()
  }

  /**
   * Places a panel. On these pages, merchants' code finds the panel's widget under two names, like
   * `pellmoraWidget.cart` and `pellmoraWidget.cartWidget`.
   */
  protected async placePanel<Name extends PanelName>(name: Name): Promise<PanelWidgets[Name]> {
    const widget = sidePanels().place(name, this)
    const panel = panelOf(name)
    Object.assign(pellmoraWidget, { [`${name}WidgetContainer`]: panel })
    // Some merchants' style sheets expect the class that the panel has on other pages.
    if (panel instanceof Panel)
      panel.element.classList.add(`pellmora-${toKebabCase(name)}-container`)
    Object.assign(pellmoraWidget, { [`${name}Widget`]: await widget })
    this.trackReady(name)
    return widget
  }
}
