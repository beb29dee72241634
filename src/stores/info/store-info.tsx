/*
 * Renders a store's facts from one merchant record, in one column or in the wide layout.
 * `StoreInfo` arranges the delivery areas, the contacts and the hours; `ContactButtons` leaves out
 * each contact that has no value. Nothing here acts on a tap itself: the callbacks in the props
 * get the value, which may differ from the text on the button.
 */
import type { MerchantAddress, MerchantRecord } from '../../client/records/merchant'
import { FixedAriaLabelButton } from '../../pieces/fixed-aria-label-button'
import { phoneFormat } from '../../tools/phone-format'
import { StoreHoursTable } from '../store-hours-table'
import { DeliveryAreas } from './delivery-areas'

interface StoreInfoProps {
  merchant: MerchantRecord
  /** Shows everything in one column, for narrow windows. */
  isMobile?: boolean
  /** Called when the shopper taps on the store's address, to look it up on a map. */
  onMapClick(address: string): void
  /** Called with only the digits of the phone number. */
  onPhoneClick(phone: string): void
  /**
   * Called with `email`, even where the button shows `display_email`.
   */
  onEmailClick(email: string): void
}

/** A store's address, contacts, opening hours and delivery areas. */
export function StoreInfo(props: StoreInfoProps) {
  const { merchant, isMobile } = props
  // Goes first in the wide layout and last in the narrow one. Its key has no layout in it, so the
  // same instance moves between the two places. The hours table does have the layout in its key,
  // and is built anew when that changes.
  const areas = <DeliveryAreas key={merchant.id} merchant={merchant} isMobile={isMobile} />
  return (
    <div class={isMobile ? 'store-info' : 'store-info store-info-wide'}>
      {!isMobile && areas}
      <section class="store-facts" aria-label="Store Info">
        <ContactButtons {...props} />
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

function ContactButtons({ merchant, onMapClick, onPhoneClick, onEmailClick }: StoreInfoProps) {
  const { address, phone_number: phone, email, display_email } = merchant
  // A missing address becomes an empty record and then an empty text, which hides the button. If
  // there is a text, the map still gets `full_address` where the record has one.
  const addressText = addressTextOf(address ?? {})
  return (
    <>
      {addressText && (
        <ContactButton
          fixedAriaLabel="Store Address"
          icon="fa-map-marker"
          text={addressText}
          onClick={() => onMapClick(address?.full_address || addressText)}
        />
      )}
      {phone && (
        <ContactButton
          fixedAriaLabel="Store Phone Number"
          icon="fa-phone"
          text={phoneFormat(phone)}
          onClick={() => onPhoneClick(phoneFormat(phone, true))}
        />
      )}
      {email && (
        <ContactButton
          fixedAriaLabel="Store Email Address"
          icon="fa-envelope"
          text={display_email || email}
          onClick={() => onEmailClick(email)}
        />
      )}
    </>
  )
}

interface ContactButtonProps {
  fixedAriaLabel: string
  icon: string
  text: string
  onClick(): void
}

/**
 * Takes `text` out as the button's content; the label, icon and click handler pass through
 * unchanged.
 */
function ContactButton({ text, ...button }: ContactButtonProps) {
  return (
    <FixedAriaLabelButton class="pm-item" translate={false} {...button}>
      {text}
    </FixedAriaLabelButton>
  )
}

/** The address in one line, like "118 Wickenmoor Street, Providence, RI 02903". */
function addressTextOf({ street_address, city, state, zipcode }: MerchantAddress): string {
  // State and zip code are joined first, so that only a space parts them. Empty parts drop out
  // before each join: without a zip code, the end is "Providence, RI", with no stray space or
  // comma.
  const region = [state, zipcode].filter(Boolean).join(' ')
  return [street_address, city, region].filter(Boolean).join(', ')
}
