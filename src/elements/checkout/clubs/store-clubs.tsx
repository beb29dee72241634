/*
 * Loads the wine clubs of a merchant and shows them in one tab, with the store's information about
 * them in another. `load` runs after mounting, when the `merchant` object changes, when a
 * membership changes, on a retry and after a reopening. It writes either `clubs` or `failure`, and
 * `renderClubs` chooses between list, error and skeleton from these two. They are plain fields and
 * not component state, so setting one doesn't by itself make Preact render.
 */
import { Component } from 'preact'
import { dataOrThrow } from '../../../client/data-or-throw'
import { failureText } from '../../../client/failure-text'
import { wineClubs } from '../../../client/operations/without-cart'
import type { MerchantRecord } from '../../../client/records/merchant'
import { type ClubCheckoutFields, ClubModel } from '../../../models/club-model'
import { onPossibleSignOut } from '../../../models/on-possible-sign-out'
import { membershipChanges } from '../../../models/purchase/membership-changes'
import { NotLoaded } from '../../../pieces/not-loaded'
import { Tabs } from '../../../pieces/tabs'
import { LatestOnly } from '../../../tools/latest-only'
import { reloadAfterReopening } from '../../../tools/reopenings'
import { Markup } from '../../../view/markup'
import { redraw } from '../../../view/redraw'
import { createBackendCalls } from '../../services/backend-api'
import { ListSkeleton } from '../list-skeleton'
import { ClubsList } from './clubs-list'

interface StoreClubsProps {
  merchant?: Pick<MerchantRecord, 'id' | 'wine_club'>
  clubSelectedCallback?(club: ClubModel): void
  /**
   * Gets the club's `getCheckoutObject` value, whereas the callback above gets the `ClubModel`.
   */
  subscribeToClubCallback?(club: ClubCheckoutFields): void
}

const backend = createBackendCalls(wineClubs)

const TABS = [
  { value: 'plans', title: 'Plans' },
  { value: 'information', title: 'Information' },
] as const

export class StoreClubs extends Component<StoreClubsProps> {
  private tab: (typeof TABS)[number]['value'] = 'plans'
  private readonly latestRequest = new LatestOnly()
  private requestedStore?: StoreClubsProps['merchant']
  private clubs?: ClubModel[]
  private failure?: string
  private stopFunctions: (() => void)[] = []

  override componentDidMount() {
    // A club's record says whether the shopper is a member, so a new membership changes the list.
    this.stopFunctions = [
      membershipChanges().onChange(this.load),
      onPossibleSignOut(() => {
        // These records tell whether the previous shopper is a member, so they must not stay for
        // the next one.
        this.clubs = undefined
      }),
    ]
    void this.load()
  }

  override componentDidUpdate() {
    // With neither clubs nor a failure there is no result yet that could be out of date.
    if (this.clubs || this.failure) this.reloadIfReopened()
    // This compares objects, not ids. The parent should pass the same object while nothing has
    // changed, because a new one starts another load.
    if (this.props.merchant === this.requestedStore) return
    // `load` runs up to its first `await` before `redraw` is called. By then `requestedStore` is
    // the new merchant, so the update after the redraw stops at the check above and doesn't load
    // again.
    void this.load()
    redraw()
  }

  override componentWillUnmount() {
    for (const stop of this.stopFunctions) stop()
  }

  /** The old list stays on the screen until the clubs have loaded, unless it belongs to another store. */
  private readonly load = async () => {
    // Starts before the check for a missing merchant, so that an answer for the former store is
    // also ignored once the merchant is gone.
    const isLatest = this.latestRequest.start()
    const { merchant } = this.props
    // Going from store `m1` to `m2` clears the list at once, while a new object for `m1` keeps it
    // until the answer arrives.
    if (merchant?.id !== this.requestedStore?.id) this.clubs = undefined
    this.requestedStore = merchant
    this.failure = undefined
    if (!merchant) return
    try {
      const clubs = await dataOrThrow(backend.getWineClubs(merchant.id))
      // An answer without data becomes an empty array. That counts as loaded, so the shopper sees
      // the message for no clubs and not an endless skeleton.
      if (isLatest()) this.clubs = (clubs ?? []).map(club => new ClubModel(club))
    } catch (failure) {
      if (isLatest()) this.failure = failureText(failure)
    }
  }

  /**
   * Must stay below `load`: class fields are set in order, and `this.load` would still be
   * undefined further up.
   */
  private readonly reloadIfReopened = reloadAfterReopening(this.load)

  render({ merchant }: StoreClubsProps) {
    if (!merchant) return null
    const { name } = merchant.wine_club ?? {}
    return (
      <div class="clubs">
        <h2 class="club-title">
          {name ? <span>Clubs /</span> : 'Clubs'} {name}
        </h2>
        <Tabs
          label="Clubs"
          tabs={TABS}
          selected={this.tab}
          onSelect={tab => {
            this.tab = tab
          }}
        >
          {this.tab === 'plans' ? this.renderClubs() : this.renderInformation()}
        </Tabs>
      </div>
    )
  }

  private renderClubs() {
    const { clubs, failure } = this
    // If a reload fails while older clubs are on the screen, they stay there and the failure isn't
    // shown.
    if (!clubs && failure)
      return <NotLoaded title="The clubs didn’t load" reason={failure} onRetry={this.load} />
    if (!clubs) return <ListSkeleton />
    return (
      <ClubsList
        clubs={clubs}
        clubSelectedCallback={club => this.props.clubSelectedCallback?.(club)}
        subscribeToClubCallback={club =>
          this.props.subscribeToClubCallback?.(club.getCheckoutObject)
        }
      />
    )
  }

  private renderInformation() {
    return (
      <section class="club-details">
        <h3 class="pm-primary-alt-color">Club Information</h3>
        <Markup text={this.props.merchant?.wine_club?.information} />
      </section>
    )
  }
}
