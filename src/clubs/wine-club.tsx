/*
 * Loads one store's record and hands it to the custom element `pm-elements.wine-clubs`, whose
 * callbacks lead straight to the two handlers in the props. The load starts before the first
 * render and leaves its outcome in two plain fields. Rendering picks from them an error with a
 * retry, a placeholder or the element.
 */
import { Component } from 'preact'
import type { ClubRecord } from '../client/records/club'
import type { MerchantRecord } from '../client/records/merchant'
import { wordsFor } from '../client/words-for'
import { merchants } from '../models/merchants-service'
import { NotLoaded } from '../pieces/not-loaded'
import { Skeleton } from '../pieces/skeleton'
import { KeptList } from '../store-front/kept-list'
import { ElementHost } from '../view/element-host'
import { wineClubService } from './wine-club-service'

export interface WineClubProps {
  merchantId: string
  /** Told what the store calls its clubs. */
  onNamed?(name: string): void
  onGoToClub(club: ClubRecord): void
  onGoToCheckout(club: ClubRecord): void
}

/** A store's wine clubs, as an element shows them. To be keyed by the store. */
export class WineClub extends Component<WineClubProps> {
  private merchant?: MerchantRecord
  private failure?: string

  override componentWillMount() {
    // Runs once per mounted component, so a changed `merchantId` on the same instance would load
    // nothing.
    void this.load()
  }

  /**
   * An arrow function, so that `onRetry` can call it without losing `this`.
   */
  private readonly load = async () => {
    this.failure = undefined
    try {
      this.merchant = await merchants().getMerchant(this.props.merchantId)
      const name = wineClubService().getSubscriptionName(this.merchant)
      if (name) this.props.onNamed?.(name)
    } catch (failure) {
      this.failure = wordsFor(failure)
    }
  }

  render({ onGoToClub, onGoToCheckout }: WineClubProps) {
    const { merchant, failure } = this
    // Comes before the merchant: if `onNamed` throws, both fields are set, and the error shows.
    if (failure)
      return <NotLoaded title="The clubs didn’t load" reason={failure} onRetry={this.load} />
    if (!merchant) return <Skeleton picture lines={['60%', '40%', '85%']} />
    return (
      <KeptList class="pm-page wine-clubs">
        <ElementHost
          name="pm-elements.wine-clubs"
          inputs={{
            merchant,
            clubSelectedCallback: onGoToClub,
            subscribeToClubCallback: onGoToCheckout,
          }}
        />
      </KeptList>
    )
  }
}
