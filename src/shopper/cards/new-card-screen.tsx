/*
 * Shows the form for a new card and connects its fields to a `CardFormState`, which holds the
 * texts, the errors and the busy flag. Typing or scanning writes into that state, and submitting
 * hands a copy of the card to `onSave`. If that succeeds, `onSaved` is called; if it fails, the
 * errors appear at their fields or in the footer, and the typed texts stay.
 */
import { Component } from 'preact'
import { failureText } from '../../client/failure-text'
import type { CardFormData } from '../../outside/payments/card-nonce'
import { Alert } from '../../pieces/alert'
import { Field } from '../../pieces/field'
import { Form } from '../../pieces/form'
import { ScreenFooter } from '../../pieces/screen-footer'
import { WidgetHeader } from '../../pieces/widget-header'
import {
  formatCardNumber,
  formatExpiry,
  isCardNumber,
  isNotExpired,
  isSecurityCode,
} from './card-brand'
import { CardFormState, type ScannedCard } from './card-form-state'

interface NewCardScreenProps {
  /**
   * Read once, when the screen is created. A later change of this prop doesn't overwrite what the
   * shopper has typed.
   */
  cardholderName?: string
  /**
   * Should reject if the card was not saved, because any fulfilled promise counts as success. The
   * reasons in the rejection become the errors that the form shows.
   */
  onSave(card: CardFormData): Promise<unknown>
  /**
   * The screen doesn't close itself after saving, so the parent has to do that here.
   */
  onSaved(): void
  /** Reads a card with the phone's camera. Missing if there is no camera. */
  onShowScan?(): Promise<ScannedCard | undefined>
  hide(): void
}

export class NewCardScreen extends Component<NewCardScreenProps> {
  /**
   * Lives as long as this screen instance, so the card's data survives redrawing but is not shared
   * with the next form that opens.
   */
  private readonly form = new CardFormState(this.props.cardholderName)

  /**
   * `form.save` turns a rejection of `onSave` into false, so a refused card ends here quietly,
   * with the errors already set.
   */
  private readonly save = async () => {
    if (await this.form.save(this.props.onSave)) this.props.onSaved()
  }

  /**
   * Scanning is a shortcut, so a failure is only logged and the shopper can still type the card.
   * An undefined result changes nothing.
   */
  private readonly scan = async () => {
    try {
      const scanned = await this.props.onShowScan?.()
      // Replaces the texts of fields that the scan could read and keeps the others. It goes
      // through `setField`, so old errors of the replaced fields disappear too.
      if (scanned) this.form.fillFromScan(scanned)
    } catch (failure) {
      console.error('failed to scan card', failureText(failure))
    }
  }

  /** `errorText` shows if the field is empty or its text is invalid. */
  private fieldProps(name: keyof CardFormData, errorText: string) {
    return {
      required: true,
      value: this.form.card[name],
      // Besides storing the text, this removes the field's `backendError`, which was about the old
      // text.
      onValue: (text: string) => this.form.setField(name, text),
      backendError: this.form.fieldErrors[name],
      errorMessages: { required: errorText, pattern: errorText },
    }
  }

  render({ onShowScan, hide }: NewCardScreenProps) {
    // `card` is the state's own object, not a copy, so the check of the security code reads the
    // current number: after "3782 822463 10005" it demands four digits, after "4242 4242 4242
    // 4242" three. The latter is also the longest number in `formatCardNumber`, 16 digits and 3
    // spaces, hence the `maxLength` of 19. The card holder's pattern needs at least two words, so
    // "June" fails and "June Marlowe" passes.
    const { card, formError, isSaving } = this.form
    return (
      <div class="pm-screen">
        <WidgetHeader
          merchantName="Add a New Credit Card"
          onClose={hide}
          closeLabel="customer-close-credit-card"
        />
        <div class="pm-content">
          <div class="pm-stack new-card-container">
            <h2>Let's get your credit card details.</h2>
            {onShowScan && (
              <div class="center-or">
                <button type="button" class="button-pellmora-outline" onClick={this.scan}>
                  <i class="fa fa-scan" /> Scan my card
                </button>
                <span class="hr-sect">Or</span>
              </div>
            )}
            <Form id="credit-form" name="creditForm" class="card-fields" onSubmit={this.save}>
              <Field
                {...this.fieldProps('number', 'Credit card number is invalid')}
                id="cardNumber"
                name="number"
                placeholder="Card Number *"
                inputMode="numeric"
                autocomplete="cc-number"
                maxLength={19}
                format={formatCardNumber}
                pattern={isCardNumber}
              />
              <Field
                {...this.fieldProps('expirationDate', 'Invalid exp. date')}
                id="cardDate"
                name="expDate"
                placeholder="Exp. Date MM/YY"
                inputMode="numeric"
                autocomplete="cc-exp"
                format={formatExpiry}
                pattern={isNotExpired}
              />
              <Field
                {...this.fieldProps('cvv', 'Invalid CVV')}
                id="cvc"
                name="cvv"
                placeholder="CVV"
                inputMode="numeric"
                autocomplete="cc-csc"
                maxLength={4}
                pattern={code => isSecurityCode(code, card.number)}
              />
              <Field
                {...this.fieldProps('zipcode', 'Invalid zip code')}
                name="zipCode"
                placeholder="Zip Code"
                // Some countries have letters in their postal codes.
                autocapitalize="characters"
                autocomplete="billing postal-code"
              />
              <Field
                {...this.fieldProps('cardholderName', 'Invalid name')}
                name="cardholderName"
                placeholder="Card Holder"
                autocomplete="cc-name"
                pattern="\S+(\s+\S+)+"
              />
            </Form>
            <div class="pm-form pm-note">
              <p>
                A valid credit card is required for all purchases. We'll keep it on file so you can
                skip the counter when picking up your purchase or when making your order.
              </p>
              <p>
                When adding or updating your credit card, you may notice a small charge of $1.00
                briefly posted to your card. This is temporary and will be automatically reversed
                within a few days.
              </p>
            </div>
          </div>
        </div>
        <ScreenFooter
          mainIcon="fa-credit-card"
          mainText="Save Credit Card"
          mainAriaLabel="customer-new-credit-card"
          form="credit-form"
          isBusy={isSaving}
        >
          {formError && <Alert>{formError}</Alert>}
        </ScreenFooter>
      </div>
    )
  }
}
