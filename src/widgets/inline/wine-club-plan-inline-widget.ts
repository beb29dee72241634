import type { InitializationParams } from '../../bridge/initialization-params'
import { onStep } from '../../bridge/page/on-step'
import { getCurrentURL, getQueryStringParam } from '../../bridge/page/page-address'
import { fetchAPI } from '../../bridge/resource-storage'
import type { ClubRecord } from '../../client/records/club'
import '../../tools/late-scripts'
import { decodePercentEscapes } from '../../tools/decode-percent-escapes'
import { sameId } from '../../tools/same-id'
import { importWithRetry } from '../import-with-retry'
import { CustomElementWidget, listenToElement } from './custom-element-widget'

interface WineClubPlanParams extends InitializationParams {
  merchantId: string
}

/** Shows one wine club as a part of the merchant's page. The page's URL has the club's id: "?club-id=12". */
export class WineClubPlanInlineWidget extends CustomElementWidget<'WineClubPlanInline'> {
  readonly merchant_id: string
  private clubs: ClubRecord[] = []

  constructor(element: string | Element, params: WineClubPlanParams, onReady?: () => void) {
    super('WineClubPlanInline', element, params, onReady)
    this.merchant_id = params.merchantId
    this.handleElementActions()
    this.registerMessages(['goToCheckout', 'showDetails'])
    const clubs = fetchAPI<ClubRecord[]>(this.clubsPath, {})
    // A late script, because every merchant's page has this class, and few create it.
    void importWithRetry(
      () => import('./load-clubs'),
      () => this.element,
    ).then(({ loadClubs }) => loadClubs(this, clubs))
    onStep(this.setClubByUrlParam)
  }

  /** The name of this widget as a source of orders. Merchants' code passes it to `CartWidget.setOrigin`. */
  getOrigin() {
    return `app://wineclub.${this.merchant_id}`
  }

  /** The backend's path for the store's clubs. */
  get clubsPath() {
    return `wine_clubs/${this.merchant_id}.json`
  }

  /** Shows the club that the page's URL names, out of all clubs of the store. */
  setClubs(clubs: ClubRecord[]) {
    this.clubs = clubs
    this.customElement ??= this.addClubElement()
    this.setClubByUrlParam()
  }

  private addClubElement() {
    const clubElement = this.addElement('club-container', {})
    const atStore = (club: ClubRecord) => ({ club, merchantId: this.merchant_id })
    listenToElement(clubElement, 'subscribeClub', (club: ClubRecord) =>
      this.runCallback('goToCheckout', atStore(club)),
    )
    listenToElement(clubElement, 'showDetails', (club: ClubRecord) =>
      this.runCallback('showDetails', atStore(club)),
    )
    return clubElement
  }

  readonly setClubByUrlParam = () => {
    const { clubs, customElement } = this
    const id = getQueryStringParam('club-id', getCurrentURL())
    const club = id
      ? (clubs.find(club => sameId(club.id, decodePercentEscapes(id))) ?? clubs[0])
      : undefined
    if (customElement) Object.assign(customElement, { club })
  }
}
