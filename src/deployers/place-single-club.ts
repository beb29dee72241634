import { addUrlToHistory } from '../bridge/opened-item'
import { onStep } from '../bridge/page/on-step'
import { getCurrentURL, getQueryStringParam } from '../bridge/page/page-address'
import { pellmoraWidget } from '../bridge/pellmora-widget'
import { stats } from '../bridge/usage-stats'
import { WineClubPlanInlineWidget } from '../widgets/inline/wine-club-plan-inline-widget'
import type { WineClubWidget } from '../widgets/wine-club-widget'
import { scrollToElementWhenPossible } from './links/scroll-to-shop'
import { shopLink } from './links/shop-link'
import { sidePanels } from './panels/side-panels'
import type { WineClub } from './wine-club'

declare module '../bridge/pellmora-widget' {
  interface SdkGlobal {
    wineClubPlanInlineWidget?: WineClubPlanInlineWidget
  }
}

/**
 * Adds an element for the club whose id is in the page's URL, and opens in it the clubs that the shopper
 * chooses in the panel with all clubs.
 */
export function placeSingleClub(page: WineClub, panelWithClubs: Promise<WineClubWidget>) {
  // This element doesn't get our class "pellmora-reset-all", which would remove the site's fonts.
  const clubElement = document.createElement('div')
  clubElement.id = 'pellmora-wine-club-plan-widget-container'
  page.element.append(clubElement)
  let clubWidget: WineClubPlanInlineWidget | undefined

  /** Shows the club whose id is in the page's URL, or hides the club's element. */
  const syncClubWithUrl = () => {
    const isNamed = Boolean(getQueryStringParam('club-id', getCurrentURL()))
    const isShown = page.shouldLinkToPlanPage && isNamed
    clubElement.style.display = isShown ? 'block' : 'none'
    // The site's own script may have removed the club's element to show another page. The id in the URL is
    // then for that page, and the club here doesn't change.
    if (!isShown || (clubWidget && !clubElement.isConnected)) return
    clubWidget ??= placeClub(clubElement, page.getMerchantId())
    pellmoraWidget.wineClubPlanInlineWidget = clubWidget
    clubWidget.setClubByUrlParam()
  }

  syncClubWithUrl()
  if (clubWidget) scrollToElementWhenPossible(clubElement)
  onStep(syncClubWithUrl)
  void panelWithClubs.then(clubs => {
    stats.trackLoadEvent('WineClubWidget')
    clubs.on('goToClub', ({ club: { id } }) => {
      const clubPage = page.redirectSinglePlanUrl
      if (clubPage) return location.assign(shopLink(clubPage, { 'club-id': id }))
      addUrlToHistory(page.getMerchantId(), 'club_id', encodeURIComponent(id))
      sidePanels().close('wineClub')
      syncClubWithUrl()
      clubElement.scrollIntoView()
    })
  })
}

function placeClub(parent: Element, merchantId: string) {
  const widgetElement = document.createElement('div')
  widgetElement.id = 'pellmora-wine-club-plan-widget'
  parent.append(widgetElement)
  const club = new WineClubPlanInlineWidget(widgetElement, { merchantId })
  club.on('goToCheckout', club => sidePanels().showInCart(cart => cart.wineClubCheckout(club)))
  club.on('showDetails', club =>
    sidePanels().showInCart(cart => cart.wineClubSubscriptionInfo(club)),
  )
  return club
}
