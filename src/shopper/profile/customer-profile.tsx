/*
 * Shows a signed-in shopper's account: picture, email, store credit, the editable profile fields,
 * and links to cards and addresses. The shown values come from the `customer` prop, while edits
 * and store credit go through the shared customer service. Each editable row opens a dialog that
 * reads the service's current customer, so both must stand for the same shopper. Password reset,
 * logout and the two lists are left to the caller's callbacks.
 */
import type { ComponentChildren } from 'preact'
import { failureCode } from '../../client/failure-text'
import type { MerchantRecord } from '../../client/records/merchant'
import type { Customer } from '../../models/customer'
import { FixedAriaLabelButton } from '../../pieces/fixed-aria-label-button'
import { recoverFocus } from '../../pieces/recover-focus'
import { isPresent } from '../../tools/is-blank'
import { phoneFormat } from '../../tools/phone-format'
import { customerService } from '../customer-service'
import { withSpinner } from '../with-spinner'
import { birthdayText } from './birthday-text'
import { editDateOfBirth, editProfileData } from './edit-profile'
import { ProfilePicture } from './profile-picture'
import { StoreCreditBox } from './store-credit-box'

interface CustomerProfileProps {
  customer: Customer
  /** The store whose credit is shown. */
  merchant?: MerchantRecord
  onResetPassword(): void
  /** Shows its own error message when it fails. */
  onLogout(): unknown
  onShowCreditCards(): void
  onShowAddresses(): void
}

/**
 * The store credit needs both a merchant and credit reported by the service, and is left out
 * otherwise. The counts of cards and addresses are read from the customer's lists at each render,
 * so a change shows only after a redraw.
 */
export function CustomerProfile(props: CustomerProfileProps) {
  const { customer, merchant, onResetPassword, onLogout } = props
  const { email, name, phone_number, date_of_birth } = customer
  const service = customerService()
  // This is undefined for a missing date and also for one that can't be read. Testing the
  // formatted text rather than `date_of_birth` lets both cases be marked as missing and show
  // "Click to add".
  const birthday = birthdayText(date_of_birth)
  return (
    <div class="customer-profile pm-stack" ref={recoverFocus} tabIndex={-1}>
      <div class="profile-head">
        <ProfilePicture customer={customer} />
        <p id="logged-customer-email">{email}</p>
        <div class="profile-ways">
          <button type="button" class="pm-clear-button" onClick={() => onResetPassword()}>
            Reset Password
          </button>
          <FixedAriaLabelButton
            class="pm-clear-button"
            fixedAriaLabel="logout"
            onClick={() => logOut(onLogout)}
          >
            Logout
          </FixedAriaLabelButton>
        </div>
      </div>
      {isPresent(merchant) && service.hasStoreCredit() && (
        <StoreCreditBox credit={service} merchant={merchant!} />
      )}
      <section>
        <h2 class="pm-primary-alt-color">Profile</h2>
        <div class="pm-card">
          <ProfileRow icon="fa-user" label="Name" onEdit={() => editProfileData(service, 'name')}>
            <b>{name}</b>
          </ProfileRow>
          <ProfileRow
            icon="fa-envelope"
            label="Email"
            onEdit={() => editProfileData(service, 'email')}
          >
            {email}
          </ProfileRow>
          <ProfileRow
            icon="fa-phone"
            label="Phone"
            isValueMissing={!phone_number}
            onEdit={() => editProfileData(service, 'phone_number')}
          >
            {phoneFormat(phone_number)}
          </ProfileRow>
          <ProfileRow
            icon="fa-calendar"
            label="Birthday"
            isValueMissing={!birthday}
            onEdit={() => editDateOfBirth(service)}
          >
            {birthday ?? 'Click to add'}
          </ProfileRow>
        </div>
      </section>
      <div class="pm-card">
        <LinkRow
          icon="fa-credit-card"
          count={customer.creditCards.length}
          onOpen={props.onShowCreditCards}
        >
          Credit Cards
        </LinkRow>
        <LinkRow
          icon="fa-home"
          count={customer.deliveryAddresses.length}
          onOpen={props.onShowAddresses}
        >
          Addresses
        </LinkRow>
      </div>
    </div>
  )
}

/**
 * Ends quietly when the logout fails, because `onLogout` has already told the shopper. Only the
 * failure's code is logged.
 */
async function logOut(onLogout: () => unknown) {
  try {
    // The async wrapper turns an exception thrown directly by `onLogout` into a rejection, so the
    // spinner and the catch treat it like a failed promise.
    await withSpinner(async () => onLogout())
  } catch (failure) {
    console.error('Error logging out', failureCode(failure))
  }
}

interface ProfileRowProps {
  icon: string
  label: string
  /**
   * Adds a class that marks the row. The phone and birthday rows set it; the name and email rows
   * leave it out and look the same even when empty.
   */
  isValueMissing?: boolean
  onEdit(): void
  children: ComponentChildren
}

/**
 * The whole row is one button, so a tap on the value, the label or the icon opens the editor.
 * `onEdit` is handed over directly and gets the click event, which the callers here ignore.
 */
function ProfileRow({ icon, label, isValueMissing, onEdit, children }: ProfileRowProps) {
  return (
    <button
      type="button"
      class={`pm-item ${isValueMissing ? 'item-missing' : ''}`}
      onClick={onEdit}
    >
      <i class={`fa ${icon} pm-primary-alt-color`} />
      <span class="pm-item-text">
        {children} <small>{label}</small>
      </span>
      <i class="fa fa-edit pm-item-end fa-small" />
    </button>
  )
}

interface LinkRowProps {
  icon: string
  /**
   * Shown even when it is 0.
   */
  count: number
  onOpen(): void
  children: string
}

/** Row that opens the shopper's cards or addresses, and shows how many there are. */
function LinkRow({ icon, count, onOpen, children }: LinkRowProps) {
  // The wrapper keeps the click event from `onOpen`, which here is a callback of the page's owner
  // and is declared without arguments.
  return (
    <button type="button" class="pm-item" onClick={() => onOpen()}>
      <i class={`fa ${icon} pm-primary-alt-color`} />
      <span class="pm-item-text">{children}</span>
      <span class="pm-amount pm-primary-alt-background pm-unfilled">{count}</span>
      <i class="fa fa-chevron-right fa-small" />
    </button>
  )
}
