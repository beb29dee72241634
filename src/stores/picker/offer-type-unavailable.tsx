import { PlaceholderPage } from '../../pieces/placeholder-page'
import type { WantedOfferType } from './nearby-store-finder'

const TEXTS: Record<WantedOfferType, [reason: string, otherStoresText: string]> = {
  delivery: [
    "We don't have delivery to your location.",
    'Below is a list of other stores that offer delivery.',
  ],
  pickup: [
    "We don't have a store located in your area.",
    'Below is a list of other stores that offer pickup and their distance from your location.',
  ],
  shipping: [
    'We do not support shipping to your location.',
    'Below is a list of other stores that offer shipment as service.',
  ],
}

interface OfferTypeUnavailableProps {
  offerType?: WantedOfferType
  /** Whether stores deliver to other places, for example. The list below this message then shows them. */
  hasOtherStores: boolean
}

/** Says that no store has the chosen offer type, like delivery, at the shopper's address. */
export function OfferTypeUnavailable({ offerType, hasOtherStores }: OfferTypeUnavailableProps) {
  if (!hasOtherStores)
    return (
      <PlaceholderPage
        icon="fa-store"
        title="Sorry!"
        subTitle={`None of our stores supports ${offerType ?? 'that'}. Please choose a different offer type.`}
      />
    )
  const [reason, otherStoresText] = offerType ? TEXTS[offerType] : []
  return (
    <div class="no-matching-merchants" role="status">
      <b>{reason}</b>
      <span class="pm-note">{otherStoresText}</span>
      <i class="fa fa-chevron-down" />
    </div>
  )
}
