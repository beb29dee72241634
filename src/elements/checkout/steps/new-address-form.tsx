/*
 * Adds an address to the account in two stages. The shopper first searches for a place, whose
 * parts fill `newAddress`; the form then shows these parts for correction and asks for the rest.
 * Submitting passes the address to `checkoutState.addAddress`, and a failure appears as text above
 * the button. `showsSearch` selects the stage, and the shopper can go back to the search from the
 * form.
 */
import { Component } from 'preact'
import { failureText } from '../../../client/failure-text'
import { addressFieldProps } from '../../../pieces/address-field-props'
import { AddressSearch } from '../../../pieces/address-search'
import { Alert } from '../../../pieces/alert'
import { Field } from '../../../pieces/field'
import { Form } from '../../../pieces/form'
import { autocompleteFormat } from '../../services/address-manager'
import { BusyButton } from '../busy-button'
import type { StepProps } from '../checkout-steps'

/**
 * Its keys are also the field names that `fieldProps` accepts. Always copy it before use: typing
 * changes `newAddress` in place and would otherwise change these blanks too.
 */
const EMPTY_ADDRESS = { title: '', street_address: '', city: '', state: '', zipcode: '', apt: '' }

/** Finds an address with the maps service, and then asks for its other parts, like the apartment. */
export class NewAddressForm extends Component<StepProps> {
  private newAddress = { ...EMPTY_ADDRESS }
  private showsSearch = true
  /** Whether the shopper has left the search field without typing an address. */
  private wasSearchLeftEmpty = false
  /**
   * True while `addAddress` is pending. It shows the button as busy and blocks a second submit.
   */
  private isSaving = false
  private error = ''

  /**
   * A place with a street replaces the whole address, so a title or apartment typed earlier is
   * cleared. A place without one leaves `newAddress` as it was. The form opens in both cases, so
   * the address can still be typed by hand.
   */
  private readonly fillFromPlace = (place: Parameters<typeof autocompleteFormat>[0]) => {
    const { street_address, city, state, zipcode } = autocompleteFormat(place) ?? {}
    if (street_address !== undefined) {
      const found = { street_address, city, state, zipcode }
      // Drops the parts that the place lacks, so they stay empty strings and don't become
      // undefined. A place with a street and a city but no zip code yields `zipcode: ''`.
      const known = Object.entries(found).filter(([, text]) => text)
      this.newAddress = { ...EMPTY_ADDRESS, ...Object.fromEntries(known) }
    }
    this.showsSearch = false
  }

  /**
   * Keeps `newAddress`, so what was typed remains until a place with a street is chosen. The old
   * error is cleared, or it would show again above the next address.
   */
  private readonly searchAgain = () => {
    this.showsSearch = true
    this.error = ''
  }

  private readonly save = async () => {
    // The form can be submitted again before the first request ends, for example with the Enter
    // key, and that would add the address twice.
    if (this.isSaving) return
    this.isSaving = true
    this.error = ''
    try {
      // Passes a copy, because the fields stay bound to `newAddress` and typing during the request
      // would change the object that was handed over.
      await this.props.checkoutState.addAddress({ ...this.newAddress })
    } catch (reason) {
      this.error = failureText(reason)
    }
    // Runs after a failure as well, since the catch above doesn't rethrow, so the shopper can
    // correct the address and try again.
    this.isSaving = false
  }

  private fieldProps(
    name: keyof typeof EMPTY_ADDRESS,
    placeholder: string,
    fixedAriaLabel: string,
  ) {
    // Read anew on each render, because `fillFromPlace` puts a new object in its place. A field
    // bound to the old object would write what is typed into an address that is never saved.
    const { newAddress } = this
    return {
      placeholder,
      fixedAriaLabel,
      ...addressFieldProps(name, newAddress, typed => Object.assign(newAddress, typed)),
    }
  }

  render() {
    if (this.showsSearch)
      return (
        <div
          data-hook="auto-complete-container"
          onFocusOut={event => {
            // `focusout` bubbles, unlike `blur`, so this box hears it from the input inside
            // `AddressSearch`. Leaving the field with text in it takes the message away again.
            this.wasSearchLeftEmpty = !(event.target as HTMLInputElement).value
          }}
        >
          <AddressSearch
            label="Please enter the address"
            aria-label="Address"
            onPlaceChosen={this.fillFromPlace}
          />
          {this.wasSearchLeftEmpty && <p class="validation-errors">The address is not valid</p>}
        </div>
      )
    return (
      <div class="pm-form" data-hook="new-address-form">
        <Form onSubmit={this.save}>
          <Field
            {...this.fieldProps('title', "Title (ex. 'Home') *", 'insert address title')}
            name="title"
          />
          <div class="field-row">
            <Field
              {...this.fieldProps('street_address', 'Street Address *', 'insert street address')}
              class="is-long"
              name="streetAdress"
            />
            <Field
              {...this.fieldProps('apt', 'Apt/Suite *', 'insert apt/suite')}
              class="is-short"
              name="apt"
            />
          </div>
          <div class="field-row">
            <Field
              {...this.fieldProps('city', 'City *', 'insert city')}
              class="is-line"
              name="city"
            />
            <Field {...this.fieldProps('state', 'State *', 'insert state')} name="state" />
            <Field
              {...this.fieldProps('zipcode', 'Zip Code *', 'insert zip code')}
              class="is-short"
              name="zipCode"
            />
          </div>
          {this.error && <Alert>{this.error}</Alert>}
          <BusyButton type="submit" class="button-pellmora-outline" isBusy={this.isSaving}>
            Save New Address
          </BusyButton>
        </Form>
        <button type="button" class="pm-clear-button" onClick={this.searchAgain}>
          Not your address? Click here to try again
        </button>
      </div>
    )
  }
}
