import type { MerchantRecord } from '../client/records/merchant'
import { highlight } from '../pieces/highlight'
import { Picture } from '../pieces/picture'
import { oneDecimal } from '../tools/one-decimal'
import { MerchantStatus } from './merchant-status'
import { merchantTypeIcon } from './merchant-type-icon'
import { StoreAddressLines } from './store-address'

interface MerchantSearchItemProps {
  merchant: MerchantRecord
  /** The search text, which is highlighted in name and address. */
  searchTerm?: string
  isSelected?: boolean
  onSelect(merchant: MerchantRecord): void
}

/** A store in the results of a search. */
export function MerchantSearchItem(props: MerchantSearchItemProps) {
  const { merchant, searchTerm, isSelected, onSelect } = props
  return (
    <button
      type="button"
      class={`merchant-search-item ${isSelected ? 'selected-merchant' : ''}`}
      aria-current={isSelected}
      onClick={() => onSelect(merchant)}
    >
      <span class="merchant-name">
        <i class={`fa ${merchantTypeIcon(merchant)}`} />
        <span translate={false}>{highlight(merchant.name, searchTerm)}</span>
      </span>
      <i class="fa fa-chevron-right" />
      <StoreAddressLines address={merchant.address} searchText={searchTerm} />
      <MerchantStatus merchant={merchant} />
    </button>
  )
}

interface MerchantListItemProps {
  merchant: MerchantRecord
  /** In miles, like "0.84". */
  distance?: string
  onSelect(merchant: MerchantRecord): void
}

/** A store in the list of a phone app with several stores, with the store's picture and distance. */
export function MerchantListItem({ merchant, distance, onSelect }: MerchantListItemProps) {
  return (
    <button type="button" class="merchant-list-item" onClick={() => onSelect(merchant)}>
      <Picture src={merchant.app_info?.feature_path} alt="" />
      <span translate={false}>{distance && `${oneDecimal(Number(distance))} mi`}</span>
      <MerchantStatus merchant={merchant} />
      <span class="name" translate={false}>
        {merchant.name}
      </span>
    </button>
  )
}
