import type { MerchantRecord } from '../client/records/merchant'
import { hoursText, todaysHours } from './hour-texts'
import { hoursOf } from './store-hours'
import type { ListedStore } from './stores-list'

type Shown = MerchantRecord & Partial<Pick<ListedStore, 'available_products'>>

/** "3 items": how much of what she looks for the store has. */
export function availableProducts({ available_products: { length } = [] }: Shown): string {
  return length ? `${length} item${length > 1 ? 's' : ''}` : ''
}

/** Whether one can go there now, and until when. */
export function MerchantHoursPreview({ merchant }: { merchant: MerchantRecord }) {
  const hours = hoursOf(merchant)
  if (!hours.hasStoreHours()) return <span>Store Hours not available</span>
  if (!hours.isOpenNow()) return <span>Closed</span>
  const today = hoursText(todaysHours(merchant.business_hours))
  return (
    <span>
      <b class="store-open">Open Now</b>
      {/* After midnight it is still yesterday's evening. */}
      {today !== 'Closed' && (
        <>
          : <span class="merchant-hours">{today}</span>
        </>
      )}
    </span>
  )
}

/** "14:00", "Friday, 11:00", or nothing when the store opens on none of the next days. */
export function nextOpeningText(merchant: MerchantRecord): string | undefined {
  return hoursOf(merchant).getNextOpenTimeString()
}

interface MerchantStatusProps {
  merchant: Shown
  /** Also tells today's hours, and how one gets at the bottles. */
  isFull?: boolean
}

/** How things stand at a store. One that says nothing of its hours says nothing of its offers either. */
export function MerchantStatus({ merchant, isFull }: MerchantStatusProps) {
  const items = availableProducts(merchant)
  const hours = hoursOf(merchant)
  return (
    <span class="merchant-status">
      {items && <span class="available-products">{items}</span>}
      {hours.hasStoreHours() && <OpenOrNot merchant={merchant} isFull={isFull} />}
      {hours.hasStoreHours() && isFull && <OfferTypes merchant={merchant} />}
    </span>
  )
}

function OpenOrNot({ merchant, isFull }: MerchantStatusProps) {
  const next = nextOpeningText(merchant)
  if (hoursOf(merchant).isOpenNow())
    return isFull ? <MerchantHoursPreview merchant={merchant} /> : <b class="store-open">Open</b>
  return <span>{next ? `Opens at${isFull ? ':' : ''} ${next}` : 'Closed'}</span>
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
