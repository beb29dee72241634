import type { InitializationParams } from '../../bridge/initialization-params'
import { getCurrentURL, getQueryStringParam } from '../../bridge/page/page-address'
import { call, register } from '../../bridge/remote-function'
import { fetchAPI } from '../../bridge/resource-storage'
import type { ApiResult } from '../../client/api-result'
import type { ClubRecord } from '../../client/records/club'
import '../../tools/late-scripts'
import { decodePercentEscapes } from '../../tools/decode-percent-escapes'
import { LatestOnly } from '../../tools/latest-only'
import { sameId } from '../../tools/same-id'
import { importWithRetry } from '../import-with-retry'
import { createFailureNotice } from '../load-failure-notice'
import { CustomElementWidget, listenToElement } from './custom-element-widget'

interface WineClubPlanParams extends InitializationParams {
  merchantId: string
}

/** Shows one wine club as a part of the merchant's page. The page's URL has the club's id: "?club-id=12". */
export class WineClubPlanInlineWidget extends CustomElementWidget<'WineClubPlanInline'> {
  readonly merchant_id: string
  private clubs: ClubRecord[] = []
  private readonly latestRequest = new LatestOnly()

  constructor(element: string | Element, params: WineClubPlanParams, onReady?: () => void) {
    super('WineClubPlanInline', element, params, onReady)
    this.merchant_id = params.merchantId
    this.handleElementActions()
    this.registerMessages(['goToCheckout', 'showDetails'])
    void this.load(fetchAPI<ClubRecord[]>(this.clubsPath, {}))
    void this.watchShopper()
    register('Cart_subscriptionSuccess', async () => this.loadAgain())
    addEventListener('popstate', this.setClubByUrlParam)
  }

  /** Loads the clubs again for another shopper: the answer says which clubs the shopper has joined. */
  private async watchShopper() {
    // A late script, because every merchant's page has this class, and few create it.
    const load = () => import('../../models/on-shopper-change')
    const { onShopperChange } = await importWithRetry(load, () => this.element)
    onShopperChange(this.loadAgain)
  }

  /** The name of this widget as a source of orders. Merchants' code passes it to `CartWidget.setOrigin`. */
  getOrigin() {
    return `app://wineclub.${this.merchant_id}`
  }

  private get clubsPath() {
    return `wine_clubs/${this.merchant_id}.json`
  }

  /** Asks the backend itself, because `fetchAPI` would return its first answer again. */
  private readonly loadAgain = () => {
    const answer = call('SDK_doJSON', { method: 'GET', url: this.clubsPath, data: {} })
    void this.load(answer.catch(() => null) as Promise<ApiResult<ClubRecord[]> | null>)
  }

  private async load(request: Promise<ApiResult<ClubRecord[]> | null>) {
    const isLatest = this.latestRequest.start()
    const answer = await request
    if (!isLatest()) return
    if (!answer) {
      // If a club is on the page already, it stays, and no message about the failure shows.
      if (!this.customElement) this.element?.append(createFailureNotice(this.loadAgain))
      return
    }
    this.clubs = answer.data ?? []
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
