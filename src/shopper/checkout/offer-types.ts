import type { MerchantRecord } from '../../client/records/merchant'
import type { OfferType } from '../../client/records/search'

/** Returns the ways in which a store's orders can reach the shopper: pickup, delivery, shipping. */
export function getOfferTypes({
  pickup,
  pick_up,
  delivery,
  shipping,
}: MerchantRecord & { pick_up?: boolean }): OfferType[] {
  const types: [OfferType, unknown][] = [
    ['pick_up', pickup || pick_up],
    ['delivery', delivery],
    ['shipping', shipping],
  ]
  return types.flatMap(([type, isOffered]) => (isOffered ? type : []))
}

/**
 * Chooses between pickup, delivery and shipping: the wanted type if the store offers it, or else delivery, or
 * else the store's first type.
 */
export function chooseOfferType(wanted: OfferType, offered: readonly OfferType[]): OfferType {
  const types = [wanted, 'delivery' as const, ...offered]
  return types.find(type => offered.includes(type)) ?? wanted
}
