import type { ComponentChildren } from 'preact'
import type { MerchantRecord } from '../client/records/merchant'
import { FixedAriaLabelButton } from '../pieces/fixed-aria-label-button'
import { stopEvent } from '../pieces/stop-event'
import { MerchantStatus } from './merchant-status'
import { merchantTypeIcon } from './merchant-type-icon'
import { StoreAddressLines } from './store-address'

export interface MerchantCardBaseProps {
  merchant: MerchantRecord
  /** Whether this is the store from which the shopper buys. */
  isCurrent?: boolean
  /** In miles, like "0.84". */
  distance?: string
  /** Undefined if the shopper can't choose this store here. */
  onSelectStore?(merchant: MerchantRecord): void
  /** Only for cards that can be expanded to show more about the store. */
  expansion?: { isExpanded: boolean; onToggle(): void }
}

/** A store's name, address and opening hours, with a button to choose it. */
export function MerchantCardBase(props: MerchantCardBaseProps) {
  const { merchant, isCurrent, distance, onSelectStore, expansion } = props
  return (
    <section class="merchant-card-base merchant-draggable-element">
      <div class="merchant-card-top">
        <h3 class="merchant-name pm-primary-alt-color">
          <MerchantName expansion={expansion}>
            <i class={`fa ${merchantTypeIcon(merchant)}`} />
            <span translate={false}>{merchant.name}</span>
          </MerchantName>
        </h3>
        {isCurrent && <span class="pm-badge">Current Store</span>}
      </div>
      <StoreAddressLines address={merchant.address} />
      <MerchantStatus merchant={merchant} isDetailed />
      {(onSelectStore || distance) && (
        <div class="merchant-card-ways">
          {onSelectStore && (
            <FixedAriaLabelButton
              fixedAriaLabel="select-store"
              class="select-store"
              onClick={event => {
                stopEvent(event)
                onSelectStore(merchant)
              }}
            >
              <span class="select-store-sign">
                <i class="fa fa-arrow-right" />
              </span>
              Select Store
              <span class="pm-unseen">: {merchant.name}</span>
            </FixedAriaLabelButton>
          )}
          {distance && <span translate={false}>{distance} mi</span>}
        </div>
      )}
    </section>
  )
}

interface MerchantNameProps {
  expansion: MerchantCardBaseProps['expansion']
  children: ComponentChildren
}

/** The store's name. On a card that can be expanded, the name is the button that does it. */
function MerchantName({ expansion, children }: MerchantNameProps) {
  if (!expansion) return <>{children}</>
  return (
    <FixedAriaLabelButton
      fixedAriaLabel="toggle-merchant-card"
      class="toggle-merchant-card"
      aria-expanded={expansion.isExpanded}
      onClick={event => {
        stopEvent(event)
        expansion.onToggle()
      }}
    >
      {children}
    </FixedAriaLabelButton>
  )
}
