import type { MerchantAddress, MerchantRecord } from '../../client/records/merchant'
import { NamedButton } from '../../pieces/named-button'
import { phoneFormat } from '../../tools/phone-format'
import { StoreHoursTable } from '../store-hours-table'
import { DeliveryAreas } from './delivery-areas'

interface StoreInfoProps {
  merchant: MerchantRecord
  /** In one column, the map last. */
  isMobile?: boolean
  onMapClick(address: string): void
  /** With the digits alone. */
  onPhoneClick(phone: string): void
  onEmailClick(email: string): void
}

/** Where a store is, how to reach it, when it is open and where it delivers. */
export function StoreInfo(props: StoreInfoProps) {
  const { merchant, isMobile } = props
  const areas = <DeliveryAreas key={merchant.id} merchant={merchant} isMobile={isMobile} />
  return (
    <div class={isMobile ? 'store-info' : 'store-info store-info-wide'}>
      {!isMobile && areas}
      <section class="store-facts" aria-label="Store Info">
        <Facts {...props} />
      </section>
      <StoreHoursTable
        key={`${merchant.id} ${isMobile}`}
        merchant={merchant}
        isMobile={isMobile}
        allowClick={isMobile}
      />
      {isMobile && areas}
    </div>
  )
}

function Facts({ merchant, onMapClick, onPhoneClick, onEmailClick }: StoreInfoProps) {
  const { address, phone_number: phone, email, display_email } = merchant
  const line = lineOf(address ?? {})
  return (
    <>
      {line && (
        <Fact
          label="Store Address"
          icon="fa-map-marker"
          text={line}
          onClick={() => onMapClick(address?.full_address || line)}
        />
      )}
      {phone && (
        <Fact
          label="Store Phone Number"
          icon="fa-phone"
          text={phoneFormat(phone)}
          onClick={() => onPhoneClick(phoneFormat(phone, true))}
        />
      )}
      {email && (
        <Fact
          label="Store Email Address"
          icon="fa-envelope"
          text={display_email || email}
          onClick={() => onEmailClick(email)}
        />
      )}
    </>
  )
}

interface FactProps {
  label: string
  icon: string
  text: string
  onClick(): void
}

function Fact({ text, ...button }: FactProps) {
  return (
    <NamedButton class="pm-item" translate={false} {...button}>
      {text}
    </NamedButton>
  )
}

/** "118 Wickenmoor Street, Providence, RI 02903" */
function lineOf({ street_address, city, state, zipcode }: MerchantAddress): string {
  const region = [state, zipcode].filter(Boolean).join(' ')
  return [street_address, city, region].filter(Boolean).join(', ')
}
