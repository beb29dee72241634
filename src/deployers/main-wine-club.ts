import { getCurrentURL, getQueryStringParam } from '../bridge/page/page-address'
import { pellmoraWidget } from '../bridge/pellmora-widget'
import { stats } from '../bridge/usage-stats'
import { WineClubWidget } from '../widgets/wine-club-widget'
import { ClubsDeployer } from './base/clubs-deployer'
import { goToCheckoutPage, hasCheckoutPage } from './links/checkout-page'
import { scrollToElementWhenPossible } from './links/lazy-scroll-to-shop'
import { sidePanels } from './panels/side-panels'
import { reportMissing } from './site/page-advice'
import type { DeployerConfig } from './site/provider-config'
import { WineClubProvider } from './site/providers'

/** Places a list of all wine clubs of a store on a merchant's page. */
export class MainWineClub extends ClubsDeployer {
  constructor(
    readonly element: HTMLElement,
    config: DeployerConfig,
  ) {
    super(new WineClubProvider(config))
  }

  /** Called by `deploy` when the site's configuration has loaded. */
  _deploy() {
    const { element, config } = this
    if (reportMissing('MainWineClub', { element, merchantId: this.merchantId })) return
    this.sendPageName()
    element.id = 'pellmora-main-wine-club-widget-container'
    this.setUpClubsPage(['cart', 'customerProfile'])
    element.replaceChildren()
    this.reserveHeight(element, true)
    const settings = {
      merchant_id: this.getMerchantId(),
      show_header: false,
      enable_dynamic_height: true,
    }
    const clubs = new WineClubWidget(element, settings, () => {
      this.trackReady('wineClub')
      stats.trackLoadEvent('WineClubWidget')
      void this.placePanel('cart')
      void this.placePanel('customerProfile')
    })
    pellmoraWidget.wineClubWidget = clubs
    if (getQueryStringParam('club-id', getCurrentURL())) scrollToElementWhenPossible(element)
    clubs.on('innerHeightChanged', height => this.fitContent(element, height))
    // `signIn` returns a promise to the clubs' page. Once the shopper has signed in, that page opens what they
    // have tapped, like a club's checkout.
    clubs.on('goToLogin', () => sidePanels().signIn('wineClub'))
    clubs.on('goToCheckout', club => {
      if (hasCheckoutPage(config.enableWineClubCheckoutRedirection))
        goToCheckoutPage('wine-club', club.club.id, this.storeIdForLink(club.merchantId))
      else void sidePanels().showInCart(cart => cart.wineClubCheckout(club))
    })
    clubs.on('showDetails', club => {
      void sidePanels().showInCart(cart => cart.wineClubSubscriptionInfo(club))
    })
  }
}
