import type { ColorSchemeMap } from '../bridge/colors/default-colors'
import { addUrlToHistory } from '../bridge/opened-item'
import { getCurrentURL, getQueryStringParam } from '../bridge/page/page-address'
import { pellmoraWidget } from '../bridge/pellmora-widget'
import { stats } from '../bridge/usage-stats'
import { WineClubPlanInlineWidget } from '../widgets/inline/wine-club-plan-inline-widget'
import { ClubsDeployer } from './base/clubs-deployer'
import { shopLink } from './links/shop-link'
import type { PanelName } from './panels/panel-definition'
import { sidePanels } from './panels/side-panels'
import { reportMissing } from './site/page-advice'
import { WineClubProvider } from './site/providers'

declare module '../bridge/pellmora-widget' {
  interface SdkGlobal {
    wineClubPlanInlineWidget?: WineClubPlanInlineWidget
  }
}

/** Places a panel with a store's wine clubs on a merchant's page. A single club can show in the page itself. */
export class WineClub extends ClubsDeployer {
  protected override readonly startsSiteTrackers = false
  /** Whether a club opens in the merchant's page, and not in the panel with all clubs. */
  readonly shouldLinkToPlanPage: boolean
  /**
   * The element for the club whose id is in the page's URL. It doesn't get our class "pellmora-reset-all",
   * which would remove the site's fonts.
   */
  private readonly clubElement = document.createElement('div')
  private clubWidget?: WineClubPlanInlineWidget

  constructor(
    readonly element: HTMLElement,
    merchantId: string,
    colorScheme?: Partial<ColorSchemeMap>,
    shouldLinkToPlanPage?: boolean | number | string,
    /** The URL of the site's page for single clubs, if the site has one. */
    readonly redirectSinglePlanUrl?: string,
  ) {
    const config = { merchantId, colorScheme }
    super(new WineClubProvider(config))
    this.shouldLinkToPlanPage = [true, 1, '1'].includes(shouldLinkToPlanPage ?? false)
    this.sendPageName()
  }

  /** Called by `deploy` when the site's configuration has loaded. */
  _deploy() {
    if (reportMissing('WineClub', { element: this.element, merchantId: this.merchantId })) return
    this.setUpClubsPage(['cart', 'customerProfile', 'wineClub'])
    this.clubElement.id = 'pellmora-wine-club-plan-widget-container'
    this.element.append(this.clubElement)
    this.syncClubWithUrl()
    addEventListener('popstate', this.syncClubWithUrl)
    void this.placePanel('wineClub').then(clubs => {
      stats.trackLoadEvent('WineClubWidget')
      clubs.on('goToClub', ({ club }) => this.goToClub(club.id))
    })
    void this.placePanel('cart')
    void this.placePanel('customerProfile')
  }

  /** When the shopper goes back from the cart or the account, the clubs open again. */
  onPanelMessage(_panel: PanelName, message: string) {
    if (message === 'goBack') void sidePanels().openWhenReady('wineClub')
  }

  /** Shows the club whose id is in the page's URL, or hides the club's element. */
  private readonly syncClubWithUrl = () => {
    const isNamed = Boolean(getQueryStringParam('club-id', getCurrentURL()))
    const isShown = this.shouldLinkToPlanPage && isNamed
    this.clubElement.style.display = isShown ? 'block' : 'none'
    // The site's own script may have removed the club's element to show another page. The id in the URL is
    // then for that page, and the club here doesn't change.
    if (!isShown || (this.clubWidget && !this.clubElement.isConnected)) return
    this.clubWidget ??= this.placeClub()
    pellmoraWidget.wineClubPlanInlineWidget = this.clubWidget
    this.clubWidget.setClubByUrlParam()
  }

  private placeClub() {
    const widgetElement = document.createElement('div')
    widgetElement.id = 'pellmora-wine-club-plan-widget'
    this.clubElement.append(widgetElement)
    const club = new WineClubPlanInlineWidget(widgetElement, { merchantId: this.getMerchantId() })
    club.on('goToCheckout', club => sidePanels().showInCart(cart => cart.wineClubCheckout(club)))
    club.on('showDetails', club =>
      sidePanels().showInCart(cart => cart.wineClubSubscriptionInfo(club)),
    )
    return club
  }

  private goToClub(id: string) {
    const page = this.redirectSinglePlanUrl
    if (page) return location.assign(shopLink(page, { 'club-id': id }))
    addUrlToHistory('WineClub', this.getMerchantId(), 'club_id', encodeURIComponent(id))
    sidePanels().close('wineClub')
    this.syncClubWithUrl()
    this.clubElement.scrollIntoView()
  }
}
