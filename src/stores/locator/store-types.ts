import type { MerchantRecord } from '../../client/records/merchant'

/** Narrows stores down to some types; an empty record means all of them. */
export interface StoreTypeMatcher {
  merchant_type?: string[]
  /** Only those from which she can order. */
  integrated?: boolean
}

interface StoreType {
  key: string
  name: string
  icon: string
  merchant_type: readonly string[]
  integrated?: boolean
}

/** In the order of their boxes. */
export const STORE_TYPES: readonly StoreType[] = [
  { key: 'buy_now', name: 'Buy Now', icon: 'fa-home', merchant_type: [], integrated: true },
  {
    key: 'local_store',
    name: 'Local Stores',
    icon: 'fa-home',
    merchant_type: ['Beer, Wine, and Liquor Stores'],
  },
  {
    key: 'bar',
    name: 'Local Bars',
    icon: 'fa-glass',
    merchant_type: ['Drinking Places (Alcoholic Beverages)', 'Restaurants and Other Eating Places'],
  },
]

/** Whether the box of a type is ticked. */
export function isTypeTicked(matcher: StoreTypeMatcher, type: StoreType): boolean {
  if (type.integrated) return matcher.integrated === true
  return type.merchant_type.every(name => matcher.merchant_type?.includes(name))
}

/** The matcher with one more type, or without it. */
export function withType(
  matcher: StoreTypeMatcher,
  changed: StoreType,
  isTicked: boolean,
): StoreTypeMatcher {
  const ticked = STORE_TYPES.filter(type =>
    type === changed ? isTicked : isTypeTicked(matcher, type),
  )
  if (!ticked.length) return {}
  return {
    merchant_type: ticked.flatMap(({ merchant_type }) => merchant_type),
    integrated: ticked.some(({ integrated }) => integrated) || undefined,
  }
}

/** The same for stores that are here already. */
export function matchesTypes(
  store: MerchantRecord,
  { merchant_type, integrated }: StoreTypeMatcher,
) {
  const type = store.merchant_type ?? ''
  return (
    (!merchant_type?.length || merchant_type.includes(type)) &&
    (!integrated || store.integrated !== false)
  )
}
