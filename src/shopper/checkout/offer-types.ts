import type { MerchantRecord } from '../../client/records/merchant'
import type { OfferType } from '../../client/records/search'

/** The ways in which a store sells. */
export function offerTypesOf({
  pickup,
  pick_up,
  delivery,
  shipping,
}: MerchantRecord & { pick_up?: boolean }): OfferType[] {
  const ways: [OfferType, unknown][] = [
    ['pick_up', pickup || pick_up],
    ['delivery', delivery],
    ['shipping', shipping],
  ]
  return ways.flatMap(([type, isOffered]) => (isOffered ? type : []))
}

/** The wanted way where the store has it, else delivery, else what it has. */
export function preferredOfferType(wanted: OfferType, offered: readonly OfferType[]): OfferType {
  const ways = [wanted, 'delivery' as const, ...offered]
  return ways.find(type => offered.includes(type)) ?? wanted
}
