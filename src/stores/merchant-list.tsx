import { type ComponentChild, Fragment } from 'preact'
import type { MerchantRecord } from '../client/records/merchant'
import { NotLoaded } from '../pieces/not-loaded'
import { PlaceholderPage } from '../pieces/placeholder-page'
import { Skeleton } from '../pieces/skeleton'
import { SpinnerIcon } from '../pieces/spinner'

interface MerchantListProps<Store extends MerchantRecord> {
  /** Undefined until the first stores have loaded. */
  merchants?: readonly Store[]
  /** Whether a newer list is loading. Until it has loaded, `merchants` stay visible. */
  isLoading?: boolean
  /** Why the stores didn't load, as a text for the shopper. */
  failure?: string
  onRetry(): void
  /** The message if the list is empty. */
  emptyText: string
  renderStore(merchant: Store): ComponentChild
}

/** A list of stores, with placeholders while it loads and a message if there are none. */
export function MerchantList<Store extends MerchantRecord>(props: MerchantListProps<Store>) {
  const { merchants, isLoading, failure, onRetry, emptyText, renderStore } = props
  if (failure && !isLoading)
    return <NotLoaded title="The stores didn’t load" reason={failure} onRetry={onRetry} />
  if (!merchants)
    return (
      <div class="merchant-list" aria-busy>
        {[1, 2, 3].map(index => (
          <div key={index} class="merchant-card-place-holder">
            <Skeleton lines={['60%', '90%', '40%']} />
          </div>
        ))}
      </div>
    )
  return (
    <div class="merchant-list" aria-busy={isLoading}>
      {isLoading && <SpinnerIcon />}
      {merchants.length === 0 && !isLoading && (
        <PlaceholderPage icon="fa-rocket" title={emptyText} />
      )}
      {merchants.map(merchant => (
        <Fragment key={merchant.id}>{renderStore(merchant)}</Fragment>
      ))}
    </div>
  )
}
