import type { MerchantRecord } from '../../client/records/merchant'
import { MerchantStatus } from '../merchant-status'
import { StoreAddressLines } from '../store-address'

interface CurrentStoreProps {
  /** Undefined until the shopper has chosen a store. */
  merchant?: MerchantRecord
  onChangeStore(): void
}

/** The store from which the shopper buys, with a button to change it. */
export function CurrentStore({ merchant, onChangeStore }: CurrentStoreProps) {
  return (
    <section class="current-store pm-card">
      <h2>Shopping From:</h2>
      <button type="button" class="pm-clear-button pm-primary-color" onClick={onChangeStore}>
        {merchant ? 'Change' : 'Select Store'}
      </button>
      {merchant && (
        <>
          <h3 translate={false}>{merchant.name}</h3>
          <StoreAddressLines address={merchant.address} />
          <MerchantStatus merchant={merchant} isDetailed />
        </>
      )}
    </section>
  )
}
