import type { MerchantRecord } from '../../client/records/merchant'

/** A filter for some types of stores. An empty record lets all stores through. */
export interface StoreTypeMatcher {
  merchant_type?: string[]
  /** Only stores from which shoppers can order online. */
  integrated?: boolean
}

interface StoreType {
  key: string
  name: string
  icon: string
  merchant_type: readonly string[]
  /** Whether shoppers can order online from these stores. */
  integrated?: boolean
}

/** The types that shoppers can tick, in the order of the checkboxes. */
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

export function isTypeTicked(filter: StoreTypeMatcher, type: StoreType): boolean {
  if (type.integrated) return filter.integrated === true
  return type.merchant_type.every(name => filter.merchant_type?.includes(name))
}

/** Returns a copy of the filter with one type ticked or unticked. */
export function withTypeTicked(
  filter: StoreTypeMatcher,
  changed: StoreType,
  isTicked: boolean,
): StoreTypeMatcher {
  const ticked = STORE_TYPES.filter(type =>
    type === changed ? isTicked : isTypeTicked(filter, type),
  )
  if (!ticked.length) return {}
  return {
    merchant_type: ticked.flatMap(({ merchant_type }) => merchant_type),
    integrated: ticked.some(({ integrated }) => integrated) || undefined,
  }
}

export function matchesTypeFilter(
  store: MerchantRecord,
  { merchant_type, integrated }: StoreTypeMatcher,
) {
  const type = store.merchant_type ?? ''
  return (
    (!merchant_type?.length || merchant_type.includes(type)) &&
    (!integrated || store.integrated !== false)
  )
}
