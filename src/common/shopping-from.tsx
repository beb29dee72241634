import type { MerchantRecord } from '../client/records/merchant'

interface ShoppingFromProps {
  currentMerchant: MerchantRecord
  /** Called by a tap on "Change". */
  onChange(): void
}

/** Shows from which store the shopper orders, with a button for choosing another store. */
export function ShoppingFrom({ currentMerchant, onChange }: ShoppingFromProps) {
  return (
    <section class="shopping-from">
      <h2 class="pm-primary-color">Shopping From</h2>
      <div class="shopping-from-store pm-primary-alt-background pm-unfilled">
        <strong>{currentMerchant.name}</strong>
        <p>{currentMerchant.address?.full_address}</p>
      </div>
      <button type="button" class="pm-clear-button pm-primary-color" onClick={onChange}>
        Change
      </button>
    </section>
  )
}
