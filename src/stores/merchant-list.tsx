import { type ComponentChild, Fragment } from 'preact'
import type { MerchantRecord } from '../client/records/merchant'
import { NotLoaded } from '../pieces/not-loaded'
import { PlaceholderPage } from '../pieces/placeholder-page'
import { Skeleton } from '../pieces/skeleton'
import { Spinner } from '../pieces/spinner'

interface MerchantListProps<Store extends MerchantRecord> {
  /** None, as long as the first ones are on their way. */
  merchants?: readonly Store[]
  /** Others are on their way; these stay until then. */
  isLoading?: boolean
  /** Why none came. */
  failure?: string
  onRetry(): void
  /** What to say when there are none. */
  noneText: string
  /** A card, a row or a tile. */
  item(merchant: Store): ComponentChild
}

/** Stores, however each of them is shown. */
export function MerchantList<Store extends MerchantRecord>(props: MerchantListProps<Store>) {
  const { merchants, isLoading, failure, onRetry, noneText, item } = props
  if (failure && !isLoading)
    return <NotLoaded title="The stores didn’t load" reason={failure} onRetry={onRetry} />
  if (!merchants)
    return (
      <div class="merchant-list" aria-busy>
        {[1, 2, 3].map(place => (
          <div key={place} class="merchant-card-place-holder">
            <Skeleton lines={['60%', '90%', '40%']} />
          </div>
        ))}
      </div>
    )
  return (
    <div class="merchant-list" aria-busy={isLoading}>
      {isLoading && <Spinner />}
      {merchants.length === 0 && !isLoading && (
        <PlaceholderPage icon="fa-rocket" title={noneText} />
      )}
      {merchants.map(merchant => (
        <Fragment key={merchant.id}>{item(merchant)}</Fragment>
      ))}
    </div>
  )
}
