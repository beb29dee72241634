import { Component } from 'preact'
import type { LatLng } from '../../bridge/remote-functions'
import { fetchWebConfig } from '../../bridge/resource-storage'
import type { MerchantRecord } from '../../client/records/merchant'
import { MerchantLogo } from '../../common/merchant-logo'
import { onPossibleSignOut } from '../../models/on-possible-sign-out'
import { redraw } from '../../view/redraw'
import { MerchantCardBase } from '../merchant-card-base'
import { MerchantList } from '../merchant-list'
import { milesText, nearestFirst } from '../nearness'
import { MyLocation } from './my-location'

interface SiteStoreListProps {
  /** The id of the site's settings at the backend. They contain the list of the site's stores. */
  webConfigId: string
  /**
   * Whether the shopper chooses a store for the first time. The page then also shows the merchant's logo and
   * tag line.
   */
  showInitialSelection?: boolean
  storeLogo?: string
  storeTagLine?: string
  onMerchantsLoaded(merchants: MerchantRecord[]): void
  onCurrentMerchantChanged(merchant: MerchantRecord, merchants: MerchantRecord[]): void
}

/** The list of a site's stores, from which the shopper chooses one. */
export class SiteStoreList extends Component<SiteStoreListProps> {
  private merchants?: MerchantRecord[]
  private shopperLocation?: LatLng
  private hasFailed = false
  /** Counts the sign-outs: after each, the next shopper gets a new, empty field for the address. */
  private signOutCount = 0
  private readonly stopWatchingSignOut = onPossibleSignOut(() => {
    this.signOutCount++
    this.shopperLocation = undefined
  })

  override componentDidMount() {
    void this.load()
  }

  override componentWillUnmount() {
    this.stopWatchingSignOut()
  }

  private readonly load = async () => {
    this.hasFailed = false
    const site = await fetchWebConfig(this.props.webConfigId)
    this.merchants = site?.merchant_configs?.map(({ merchant }) => merchant)
    if (this.merchants) this.props.onMerchantsLoaded(this.merchants)
    else this.hasFailed = true
    redraw()
  }

  private choose(merchant: MerchantRecord) {
    this.props.onCurrentMerchantChanged(merchant, this.merchants!)
  }

  private readonly renderCard = (merchant: MerchantRecord) => (
    // biome-ignore lint/a11y: the button in it does the same
    <div class="our-store" onClick={() => this.choose(merchant)}>
      <MerchantCardBase
        merchant={merchant}
        distance={milesText(merchant, this.shopperLocation)}
        onSelectStore={() => this.choose(merchant)}
      />
    </div>
  )

  render({ showInitialSelection, storeLogo, storeTagLine }: SiteStoreListProps) {
    const { merchants, shopperLocation, hasFailed } = this
    // Stores that aren't active yet can't sell.
    const activeStores = merchants?.filter(({ onboarding_state }) => onboarding_state === 'active')
    return (
      <div class="list-stores pm-stack">
        {showInitialSelection && (
          <header class="list-stores-first">
            {storeLogo && <MerchantLogo logo={storeLogo} />}
            <h1>{storeTagLine || "Let's find the right store for you"}</h1>
          </header>
        )}
        <MyLocation
          key={this.signOutCount}
          onLocationReceived={place => {
            this.shopperLocation = place
          }}
        />
        <p class="hr-sect">Our Stores</p>
        <MerchantList
          merchants={activeStores && nearestFirst(activeStores, shopperLocation)}
          failure={hasFailed ? 'Your connection may be weak.' : undefined}
          onRetry={this.load}
          emptyText="No store is open yet"
          renderStore={this.renderCard}
        />
      </div>
    )
  }
}
