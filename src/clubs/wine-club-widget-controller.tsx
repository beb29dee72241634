import type { ClubRecord } from '../client/records/club'
import { BaseWidgetController } from '../common/base-widget-controller'
import { closeOnEscape } from '../common/close-on-escape'
import { WidgetFrame } from '../common/widget-frame'
import { customerStore } from '../models/customer-store'
import { inBackground } from '../tools/in-background'
import { isBlank } from '../tools/is-blank'
import { Outlet } from '../view/outlet'
import { States } from '../view/states'
import { ClubWrapper } from './club-wrapper'
import { WineClub } from './wine-club'

interface ClubPageStates {
  widget: { merchant_id: string }
  'widget.wine_clubs': object
  /**
   * Only its id stands in the address: what a club costs is asked for anew. Older links have the whole
   * `club` there, with what it cost then.
   */
  'widget.club': { club_id?: string; club?: Pick<ClubRecord, 'id'>; listed?: ClubRecord }
}

/** A store's wine clubs on a merchant's page, which has the way into them. */
export class WineClubWidgetController extends BaseWidgetController<'WineClub'> {
  override readonly states = new States<ClubPageStates>(
    {
      widget: { url: '/widget/:merchant_id' },
      'widget.wine_clubs': {
        url: '/wine_clubs',
        view: ({ merchant_id }) => (
          <WineClub
            key={merchant_id}
            merchantId={merchant_id}
            onGoToClub={this.goToClub}
            onGoToCheckout={this.goToCheckout}
          />
        ),
      },
      'widget.club': {
        url: '/wine_club?club_id&club:json',
        params: { listed: undefined },
        remembered: false,
        view: ({ merchant_id, club, club_id = String(club?.id), listed }) => (
          <ClubWrapper
            key={club_id}
            merchantId={merchant_id}
            clubId={club_id}
            club={listed}
            onGoToCheckout={this.goToCheckout}
            onShowDetails={this.showDetails}
          />
        ),
      },
    },
    { rememberedScreens: 1 },
  )

  override start() {
    super.start()
    closeOnEscape(() => this.getWidgetParam('show_header') && this.close())
    customerStore()
    // A panel may wait for the answers.
    this.registerCall('opened', async () => {})
    this.registerCall('closed', async () => {})
    this.notifyReady()
  }

  private get merchantId() {
    const { merchant_id } = (this.states.current?.params ?? {}) as Partial<ClubPageStates['widget']>
    return merchant_id ?? ''
  }

  private readonly goToClub = (club: ClubRecord) => {
    const { merchantId } = this
    if (this.getWidgetParam('should_link_to_plan_page'))
      inBackground(this.makeCall('goToClub', { club, merchantId }))
    else inBackground(this.states.go('widget.club', { club_id: String(club.id), listed: club }))
  }

  private readonly goToCheckout = (club: ClubRecord) => inBackground(this.ask('goToCheckout', club))

  private readonly showDetails = (club: ClubRecord) => inBackground(this.ask('showDetails', club))

  /** Both are for somebody. A guest signs in first, and goes on where the merchant's page waits for that. */
  private async ask(what: 'goToCheckout' | 'showDetails', club: ClubRecord) {
    const { merchantId } = this
    const isGuest = () => isBlank(customerStore().getCustomer())
    if (isGuest()) await this.makeCall('goToLogin')
    if (!isGuest()) await this.makeCall(what, { club, merchantId })
  }

  close() {
    inBackground(this.makeCall('closeUs'))
  }

  /** Only from a club there is a way back. */
  get goBackFunc() {
    if (this.states.current?.name !== 'widget.club') return undefined
    return () => inBackground(this.states.go('widget.wine_clubs'))
  }

  override view() {
    return (
      <WidgetFrame page={this} merchantId={this.merchantId} onGoBack={this.goBackFunc}>
        <Outlet states={this.states} />
      </WidgetFrame>
    )
  }
}
