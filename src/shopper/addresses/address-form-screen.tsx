/*
 * Shows one of two steps inside one form: a search for the address on the map, or the fields to
 * edit it. `form.isSearching` decides between them. Both steps work on the same AddressFormState,
 * which also holds the fault and the saving state that the footer shows. Submitting goes through
 * `save`, which turns the shopper back during the search. The caller does the actual storing and
 * learns of success through `onSaved`.
 */
import { Component, createRef } from 'preact'
import type { AddressRecord } from '../../client/records/address'
import { addressFieldProps } from '../../pieces/address-field-props'
import { AddressSearch } from '../../pieces/address-search'
import { Alert } from '../../pieces/alert'
import { Field } from '../../pieces/field'
import { FixedAriaLabelButton } from '../../pieces/fixed-aria-label-button'
import { Form } from '../../pieces/form'
import { recoverFocus } from '../../pieces/recover-focus'
import { ScreenFooter } from '../../pieces/screen-footer'
import { WidgetHeader } from '../../pieces/widget-header'
import { AddressFormState, type AddressPurpose } from './address-form-state'

interface AddressFormScreenProps {
  /** 'Billing' for a billing address. All other purposes are for delivery addresses. */
  purpose: AddressPurpose
  /** Undefined for a new address. */
  addressToEdit?: AddressRecord
  saveAddress(address: AddressRecord): Promise<unknown>
  /**
   * Called only after a successful save. The screen doesn't call `hide` itself then, so closing it
   * is up to the caller.
   */
  onSaved(): void
  hide(): void
}

/** Screen on which the shopper adds or edits an address. */
export class AddressFormScreen extends Component<AddressFormScreenProps> {
  /**
   * Reads `addressToEdit` and `purpose` once, when the component is created, so another address
   * needs a new instance of the screen.
   */
  private readonly form = new AddressFormState({
    addressToEdit: this.props.addressToEdit,
    isForDelivery: this.props.purpose !== 'Billing',
    // Looks up the prop at each save, so a callback that the parent has replaced since then takes
    // effect.
    saveAddress: address => this.props.saveAddress(address),
  })

  private readonly content = createRef<HTMLDivElement>()

  /** Recovers the focus if it was in a field that has disappeared. */
  override componentDidUpdate() {
    // The search input exists only in the first step. Once the fields have replaced it, the lookup
    // gives null and the content is used, which can take the focus because of its `tabIndex` of
    // -1.
    recoverFocus(document.getElementById(SEARCH_INPUT_ID) ?? this.content.current)
  }

  /**
   * During the search there is no finished address to save, so submitting sets a fault and leads
   * back to the input. Being an arrow function, it keeps `this` when the form calls it.
   */
  private readonly save = async () => {
    if (!this.form.isSearching) {
      if (await this.form.save()) this.props.onSaved()
      return
    }
    this.form.fault = 'Please choose one of the suggestions.'
    document.getElementById(SEARCH_INPUT_ID)?.focus()
  }

  render({ purpose, addressToEdit, hide }: AddressFormScreenProps) {
    const { form } = this
    return (
      <div class="pm-screen">
        <WidgetHeader
          merchantName={addressToEdit ? 'Edit Address' : 'Add a New Address'}
          onClose={hide}
          closeLabel="customer-close-new-address-form"
        />
        <div class="pm-content" ref={this.content} tabIndex={-1}>
          <Form id="address-form" name="addressForm" class="pm-stack" onSubmit={this.save}>
            {form.isSearching ? (
              <AddressSearchStep form={form} purpose={purpose} />
            ) : (
              <AddressFields form={form} />
            )}
          </Form>
        </div>
        <ScreenFooter
          mainIcon="fa-home"
          mainText={addressToEdit ? 'Edit Address' : 'Save Address'}
          mainAriaLabel="customer-new-address"
          form="address-form"
          isBusy={form.isSaving}
        >
          {form.fault && <Alert>{form.fault}</Alert>}
        </ScreenFooter>
      </div>
    )
  }
}

/**
 * The label, the input and both focus lookups depend on this one id. It may stand below the class
 * because it is read only inside functions that run after the module has loaded.
 */
const SEARCH_INPUT_ID = 'Autocomplete'

/**
 * The purpose decides when the shopper may skip the map: 'Billing' offers typing by hand from the
 * start, the others only after a search has failed.
 */
function AddressSearchStep({ form, purpose }: { form: AddressFormState; purpose: AddressPurpose }) {
  return (
    <>
      <button
        type="button"
        class="button-pellmora-outline"
        onClick={() => form.fillFromCurrentPosition()}
      >
        <i class="fa fa-location-arrow" /> Use Current Location
      </button>
      <span class="hr-sect">Or</span>
      <label id="address-search" for={SEARCH_INPUT_ID}>
        Start typing your full address and choose one of the suggestions:
      </label>
      <AddressSearch
        id={SEARCH_INPUT_ID}
        label="Enter street address and zip code"
        aria-label="address-input-autocomplete"
        aria-labelledby="address-search"
        onPlaceChosen={place => form.fillFromPlace(place)}
        onSearchFailed={() => {
          form.isMapUnavailable = true
        }}
      />
      {form.isMapUnavailable && purpose !== 'Billing' && (
        <p>
          You can also{' '}
          <EnterByHandButton form={form}>enter your address yourself</EnterByHandButton>.
        </p>
      )}
      {purpose === 'Payment' && (
        <>
          <p class="pm-note">
            If you can't find your home address, it's probably because it's not updated on Google
            maps. In this case, you can choose the closest address you can find and specify the
            exact address on the order's notes.
          </p>
          <p class="pm-note">
            If it’s a billing address you can’t find, please also choose the closest address you can
            find.
          </p>
        </>
      )}
      {purpose === 'Billing' && (
        <p>
          If you’re having trouble finding your billing address or are using a PO Box,{' '}
          <EnterByHandButton form={form}>click here</EnterByHandButton> to enter it manually
        </p>
      )}
    </>
  )
}

/**
 * The type matters: inside the form, a button without it would submit and so run `save`.
 */
function EnterByHandButton({ form, children }: { form: AddressFormState; children: string }) {
  return (
    <button type="button" class="pm-clear-button" onClick={() => form.enterByHand()}>
      {children}
    </button>
  )
}

/**
 * City and state may be read-only. To change a locked one, the shopper has to start over with the
 * last button.
 */
function AddressFields({ form }: { form: AddressFormState }) {
  // Browsers leave out fields that can't be edited, and would add another town's street to this town.
  const hasLockedField = form.isLocked('city') || form.isLocked('state')
  // Later entries win: with a locked field, 'off' replaces any `autocomplete` from the address
  // props. Likewise, the `name` written on a Field wins over one from here, so the key
  // 'street_address' goes with the name 'street'.
  const fieldProps = (name: Parameters<typeof addressFieldProps>[0], placeholder: string) => ({
    placeholder,
    ...addressFieldProps(name, form.address, typed => form.setFields(typed)),
    ...(hasLockedField && { autocomplete: 'off' }),
  })
  return (
    <>
      <Field
        {...fieldProps('title', "Title ex. 'Home")}
        name="title"
        fixedAriaLabel="address-title-input"
      />
      <Field
        {...fieldProps('street_address', 'Address')}
        name="street"
        fixedAriaLabel="Your street address"
      />
      <Field
        {...fieldProps('city', 'City')}
        name="city"
        fixedAriaLabel="Your city"
        readOnly={form.isLocked('city')}
      />
      <Field
        {...fieldProps('state', 'State')}
        name="state"
        fixedAriaLabel="Your state"
        readOnly={form.isLocked('state')}
      />
      <Field {...fieldProps('zipcode', 'Zip')} name="zipcode" fixedAriaLabel="Your zip code" />
      <Field {...fieldProps('apt', 'Apt/suite')} name="apartment" fixedAriaLabel="Your apt/suite" />
      <Field
        {...fieldProps('recipient_name', 'Recipient Name (Optional)')}
        name="recipient_name"
        fixedAriaLabel="Recipient name for this address"
        enterkeyhint="done"
      />
      <FixedAriaLabelButton
        class="pm-clear-button"
        fixedAriaLabel="Reset address"
        onClick={() => form.searchAgain()}
      >
        Not your address? Click here to try again
      </FixedAriaLabelButton>
    </>
  )
}
