import type { ClubRecord } from '../client/records/club'
import { BaseWidgetController } from '../common/base-widget-controller'
import { closeOnEscape } from '../common/close-on-escape'
import { PageLayout } from '../common/page-layout'
import { customerStore } from '../models/customer-store'
import { inBackground } from '../tools/in-background'
import { isBlank } from '../tools/is-blank'
import { Outlet } from '../view/outlet'
import { Router } from '../view/router'
import { ClubPage } from './club-page'
import { WineClubList } from './wine-club-list'

interface ClubWidgetScreens {
  widget: { merchant_id: string }
  'widget.wine_clubs': object
  /** The page of one club. */
  'widget.club': {
    club_id?: string
    /** The club's record, in older links. The page uses only its id, because its price may be outdated. */
    club?: Pick<ClubRecord, 'id'>
    /** The club's record, if the shopper comes from the list of clubs. It isn't in the URL. */
    listedClub?: ClubRecord
  }
}

/**
 * The page with a store's wine clubs, in a frame of a merchant's page. It has no checkout: when the shopper
 * joins a club, the merchant's page opens one.
 */
export class WineClubWidgetController extends BaseWidgetController<'WineClub'> {
  override readonly router = new Router<ClubWidgetScreens>(
    {
      widget: { url: '/widget/:merchant_id' },
      'widget.wine_clubs': {
        url: '/wine_clubs',
        view: ({ merchant_id }) => (
          <WineClubList
            key={merchant_id}
            merchantId={merchant_id}
            onGoToClub={this.goToClub}
            onGoToCheckout={this.goToCheckout}
          />
        ),
      },
      'widget.club': {
        url: '/wine_club?club_id&club:json',
        params: { listedClub: undefined },
        keepWhenLeft: false,
        view: ({ merchant_id, club, club_id = String(club?.id), listedClub }) => (
          <ClubPage
            key={club_id}
            merchantId={merchant_id}
            clubId={club_id}
            club={listedClub}
            onGoToCheckout={this.goToCheckout}
            onShowDetails={this.showDetails}
          />
        ),
      },
    },
    { maxHiddenScreens: 1 },
  )

  override start() {
    super.start()
    closeOnEscape(() => this.getWidgetParam('show_header') && this.close())
    customerStore()
    this.notifyReady()
  }

  private get merchantId() {
    const { merchant_id } = (this.router.current?.params ?? {}) as Partial<
      ClubWidgetScreens['widget']
    >
    return merchant_id ?? ''
  }

  private readonly goToClub = (club: ClubRecord) => {
    const { merchantId } = this
    if (this.getWidgetParam('should_link_to_plan_page'))
      inBackground(this.makeCall('goToClub', { club, merchantId }))
    else inBackground(this.router.go('widget.club', { club_id: String(club.id), listedClub: club }))
  }

  private readonly goToCheckout = (club: ClubRecord) =>
    inBackground(this.signInAndOpen('goToCheckout', club))

  /** Opens the shopper's subscription to a club. */
  private readonly showDetails = (club: ClubRecord) =>
    inBackground(this.signInAndOpen('showDetails', club))

  /**
   * Asks the merchant's page to open a club's checkout, or the shopper's subscription. A guest is asked to sign
   * in first. If they don't, nothing else opens.
   */
  private async signInAndOpen(screen: 'goToCheckout' | 'showDetails', club: ClubRecord) {
    const { merchantId } = this
    const isGuest = () => isBlank(customerStore().getCustomer())
    if (isGuest()) await this.makeCall('goToLogin')
    if (!isGuest()) await this.makeCall(screen, { club, merchantId })
  }

  close() {
    inBackground(this.makeCall('closeUs'))
  }

  /** For the back button on a club's page: opens the list of clubs. The list has no back button. */
  get goBackFunc() {
    if (this.router.current?.name !== 'widget.club') return undefined
    return () => inBackground(this.router.returnTo('widget.wine_clubs'))
  }

  override view() {
    return (
      <PageLayout controller={this} merchantId={this.merchantId} onGoBack={this.goBackFunc}>
        <Outlet router={this.router} />
      </PageLayout>
    )
  }
}
