import type { MerchantRecord } from '../../client/records/merchant'
import { MerchantAddressLines } from '../merchant-address'
import { MerchantStatus } from '../merchant-status'

interface CurrentStoreProps {
  /** None, before one has been chosen. */
  merchant?: MerchantRecord
  onChangeStore(): void
}

/** From which of a site's stores the shopper buys. */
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
          <MerchantAddressLines address={merchant.address} />
          <MerchantStatus merchant={merchant} isFull />
        </>
      )}
    </section>
  )
}
