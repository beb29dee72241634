import { Component } from 'preact'
import { dataOrThrow } from '../client/data-or-throw'
import { failureText } from '../client/failure-text'
import type { ClubRecord } from '../client/records/club'
import { membershipChanges } from '../models/purchase/membership-changes'
import { NotLoaded } from '../pieces/not-loaded'
import { PlaceholderPage } from '../pieces/placeholder-page'
import { recoverFocusIn } from '../pieces/recover-focus'
import { scrollToStart } from '../pieces/scroll-to-start'
import { Skeleton } from '../pieces/skeleton'
import { LatestOnly } from '../tools/latest-only'
import { reloadAfterReopening } from '../tools/reopenings'
import { sameId } from '../tools/same-id'
import { ElementHost } from '../view/element-host'
import { wineClubService } from './wine-club-service'

interface ClubPageProps {
  merchantId: string
  clubId: string
  /** The club's record from the list of clubs. The page shows it until the newest record has loaded. */
  club?: ClubRecord
  onGoToCheckout(club: ClubRecord): void
  /** Called when a member wants to see their subscription to the club. */
  onShowDetails(club: ClubRecord): void
}

/** The page of one club. For another club, the parent has to set another `key`. */
export class ClubPage extends Component<ClubPageProps> {
  private club = this.props.club
  private isMissing = false
  private failure?: string
  private readonly latestRequest = new LatestOnly()
  private stopListening = () => {}

  override componentDidMount() {
    // The club's record says whether the shopper is a member, so it changes when they join or leave.
    this.stopListening = membershipChanges().onChange(this.load)
    void this.load()
  }

  override componentDidUpdate() {
    this.reloadIfReopened()
  }

  override componentWillUnmount() {
    this.stopListening()
  }

  private readonly load = async () => {
    const isLatest = this.latestRequest.start()
    const { merchantId, clubId } = this.props
    this.failure = undefined
    try {
      const clubs = await dataOrThrow(wineClubService().getWineClubs(merchantId))
      if (!isLatest()) return
      this.club = clubs?.find(({ id }) => sameId(id, clubId))
      this.isMissing = !this.club
    } catch (failure) {
      if (isLatest()) this.failure = failureText(failure)
    }
  }

  private readonly reloadIfReopened = reloadAfterReopening(this.load)

  /**
   * Shows the top of the club's page, although the shopper may have scrolled far down the list before. If the
   * focus was on the list, it moves to the club's title.
   */
  private readonly scrollAndFocus = (page: Element | null) => {
    if (!page) return
    scrollToStart(page)
    recoverFocusIn(page)
  }

  render({ onGoToCheckout, onShowDetails }: ClubPageProps) {
    const { club, isMissing, failure } = this
    if (club)
      return (
        <div ref={this.scrollAndFocus} class="pm-page wine-clubs">
          <ElementHost
            name="pm-elements.club-container"
            id="detailed-club"
            inputs={{ club }}
            events={{ subscribeClub: onGoToCheckout, showDetails: onShowDetails }}
          />
        </div>
      )
    if (isMissing)
      return <PlaceholderPage icon="fa-glass" title="No Club" subTitle="This club has closed." />
    if (failure)
      return <NotLoaded title="This club didn’t load" reason={failure} onRetry={this.load} />
    return (
      <div class="pm-page wine-clubs">
        <Skeleton picture="wide" lines={['60%', '40%', '100%']} />
      </div>
    )
  }
}
