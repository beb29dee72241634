import type { MerchantRecord } from '../client/records/merchant'
import { hoursText, todaysHours } from './hour-texts'
import { getStoreHours } from './store-hours'
import type { ListedStore } from './stores-list'

type StoreWithProducts = MerchantRecord & Partial<Pick<ListedStore, 'available_products'>>

/** How many of the searched products the store has, like "3 items". Empty if it has none. */
export function availableProducts({
  available_products: { length } = [],
}: StoreWithProducts): string {
  return length ? `${length} item${length > 1 ? 's' : ''}` : ''
}

/** One line that says whether the store is open now, with today's hours. */
export function OpenNowLine({ merchant }: { merchant: MerchantRecord }) {
  const hours = getStoreHours(merchant)
  if (!hours.hasStoreHours()) return <span>Store Hours not available</span>
  if (!hours.isOpenNow()) return <span>Closed</span>
  const today = hoursText(todaysHours(merchant.business_hours))
  return (
    <span>
      <b class="store-open">Open Now</b>
      {/* After midnight a store can still be open since yesterday, and have no hours today. */}
      {today !== 'Closed' && (
        <>
          : <span class="merchant-hours">{today}</span>
        </>
      )}
    </span>
  )
}

/** When the store opens next, like "14:00" or "Friday, 11:00". Undefined if it has no opening hours. */
export function nextOpeningText(merchant: MerchantRecord): string | undefined {
  return getStoreHours(merchant).getNextOpenTimeString()
}

interface MerchantStatusProps {
  merchant: StoreWithProducts
  /** Also shows today's hours, and whether the store has pickup, delivery and shipping. */
  isDetailed?: boolean
}

/** Whether a store is open, and how many products of the shopper's search it has. */
export function MerchantStatus({ merchant, isDetailed }: MerchantStatusProps) {
  const itemsText = availableProducts(merchant)
  const hours = getStoreHours(merchant)
  return (
    <span class="merchant-status">
      {itemsText && <span class="available-products">{itemsText}</span>}
      {hours.hasStoreHours() && <OpeningText merchant={merchant} isDetailed={isDetailed} />}
      {hours.hasStoreHours() && isDetailed && <OfferTypes merchant={merchant} />}
    </span>
  )
}

function OpeningText({ merchant, isDetailed }: MerchantStatusProps) {
  const next = nextOpeningText(merchant)
  if (getStoreHours(merchant).isOpenNow())
    return isDetailed ? <OpenNowLine merchant={merchant} /> : <b class="store-open">Open</b>
  return <span>{next ? `Opens at${isDetailed ? ':' : ''} ${next}` : 'Closed'}</span>
}

function OfferTypes({ merchant }: { merchant: MerchantRecord }) {
  const { pickup, pick_up, delivery, shipping } = merchant
  return (
    <span class="offer-types">
      {(pickup ?? pick_up) && <span>Pickup</span>}
      {delivery && <span>Delivery</span>}
      {shipping && <span>Shipping</span>}
    </span>
  )
}
