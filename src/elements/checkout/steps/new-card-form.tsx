import { Component, createRef, type RefObject } from 'preact'
import { failureCode, failureText } from '../../../client/failure-text'
import { userDetails } from '../../../client/operations/for-elements'
import { type CardFields, openCardFields } from '../../../outside/payments/card-fields'
import { Alert } from '../../../pieces/alert'
import { Form } from '../../../pieces/form'
import { createBackendCalls } from '../../services/backend-api'
import { BusyButton } from '../busy-button'
import type { StepProps } from '../checkout-steps'

const backend = createBackendCalls({ userDetails })

/**
 * The card fields, which the payment processor shows in its own frames. Never change the ids: merchants'
 * scripts find the fields by them.
 */
const CARD_FIELDS = {
  number: {
    id: 'card-number',
    label: 'Card Number',
    icon: 'credit-card',
    placeholder: '1111 1111 1111 1111',
  },
  postalCode: { id: 'postal-code', label: 'Zip Code', icon: 'map-marker', placeholder: '11111' },
  expirationDate: {
    id: 'expiration-date',
    label: 'Exp. Date',
    icon: 'calendar',
    placeholder: 'MM/YY',
  },
  cvv: { id: 'cvv', label: 'CVV', icon: 'lock', placeholder: '111' },
}
type CardFieldName = keyof typeof CARD_FIELDS

/** Numbers of the card forms on this page. Ids must be unique, so those in the second form end with "-2". */
const formNumbers = new Set<number>()

function takeFormNumber(): number {
  let number = 1
  while (formNumbers.has(number)) number++
  formNumbers.add(number)
  return number
}

/** Form for a new card. Its fields belong to the payment processor: this page never sees the card's number. */
export class NewCardForm extends Component<StepProps> {
  private readonly fieldElements = Object.fromEntries(
    Object.keys(CARD_FIELDS).map(name => [name, createRef<HTMLDivElement>()]),
  ) as Record<CardFieldName, RefObject<HTMLDivElement>>
  private cardholdersName = ''
  private processorFields?: CardFields
  /** The containers of fields that are wrong, or that were incomplete when the shopper tried to save. */
  private readonly invalidFields = new Set<HTMLElement | null>()
  private isBusy = true
  private error = ''
  private isUnmounted = false
  private readonly formNumber = takeFormNumber()

  override componentDidMount() {
    void this.loadFields()
  }

  override componentWillUnmount() {
    this.isUnmounted = true
    formNumbers.delete(this.formNumber)
    void this.processorFields?.remove()
  }

  private readonly loadFields = async () => {
    this.isBusy = true
    this.error = ''
    try {
      const fields = await openCardFields(await this.getClientToken(), {
        styles: this.getFieldStyles(),
        fields: Object.fromEntries(
          Object.entries(CARD_FIELDS).map(([name, { placeholder }]) => [
            name,
            { container: this.fieldElements[name as CardFieldName].current!, placeholder },
          ]),
        ),
        onValidity: (container, canBeValid) => {
          // Keeps the form open while the shopper types. Other forms notice typing by `input` events, but the
          // payment processor's frames send none.
          this.props.checkoutState.ensureFormOpen('credit_card')
          if (canBeValid) this.invalidFields.delete(container)
          else this.invalidFields.add(container)
        },
      })
      if (this.isUnmounted) return void fields.remove()
      this.processorFields = fields
    } catch (reason) {
      this.error = failureText(reason)
    }
    this.isBusy = false
  }

  /** The payment processor's token for this shopper, which opens the card fields. */
  private async getClientToken(): Promise<string> {
    const known = this.props.checkoutState.customer?.client_token
    return known || ((await backend.userDetails())?.data?.Token ?? '')
  }

  /** Styles for the texts in the fields. Our style sheets have no effect in the processor's frames. */
  private getFieldStyles() {
    const style = getComputedStyle(this.fieldElements.number.current!)
    const color = (name: string) => ({ color: style.getPropertyValue(`--pm-${name}`).trim() })
    return {
      input: { 'font-size': '16px', 'font-family': style.fontFamily, ...color('ink') },
      '.invalid': color('error'),
      '::placeholder': color('soft'),
    }
  }

  private readonly save = async () => {
    const { processorFields } = this
    if (!processorFields || this.isBusy) return
    this.showIncompleteFields(processorFields)
    if (this.error) return
    this.isBusy = true
    try {
      await this.props.checkoutState.addCard(processorFields.tokenize(this.cardholdersName))
    } catch (reason) {
      this.error = failureText(reason)
      console.error('error tokenize', failureCode(reason))
    }
    this.isBusy = false
  }

  /** Marks the incomplete fields, and names them in an error message. */
  private showIncompleteFields(fields: CardFields) {
    const incomplete = fields.incompleteFields()
    for (const container of incomplete) this.invalidFields.add(container)
    const labels = Object.entries(CARD_FIELDS).flatMap(([name, { label }]) =>
      incomplete.includes(this.fieldElements[name as CardFieldName].current!) ? label : [],
    )
    this.error = labels.length ? `Please check: ${labels.join(', ')}` : ''
  }

  /** The first form on a page keeps the ids that merchants' scripts know. */
  private toUniqueId(id: string) {
    return this.formNumber === 1 ? id : `${id}-${this.formNumber}`
  }

  private renderCardField(name: CardFieldName) {
    const { label, icon } = CARD_FIELDS[name]
    const id = this.toUniqueId(CARD_FIELDS[name].id)
    const container = this.fieldElements[name]
    const isInvalid = this.invalidFields.has(container.current)
    return (
      <div>
        <label class={`hosted-field--label ${isInvalid ? 'invalid' : ''}`} for={id}>
          <i class={`fa fa-${icon}`} /> {label}
        </label>
        <div class={`pm-input ${this.isBusy ? 'pm-skeleton' : ''}`} id={id} ref={container} />
      </div>
    )
  }

  render() {
    const hasFields = this.processorFields !== undefined
    return (
      <Form onSubmit={hasFields ? this.save : this.loadFields}>
        <div>
          <label class="hosted-field--label" for={this.toUniqueId('cardholderName')}>
            <i class="fa fa-user" /> Cardholder's Name
          </label>
          <input
            class={`pm-input ${this.isBusy ? 'pm-skeleton' : ''}`}
            id={this.toUniqueId('cardholderName')}
            name="cardholderName"
            type="text"
            placeholder="Holder Name *"
            aria-label="insert credit card holder name"
            autocomplete="cc-name"
            data-hook="cc-holdername"
            value={this.cardholdersName}
            onInput={event => {
              this.cardholdersName = event.currentTarget.value
            }}
          />
        </div>
        {this.renderCardField('number')}
        <div class="field-row">
          {this.renderCardField('postalCode')}
          {this.renderCardField('expirationDate')}
          {this.renderCardField('cvv')}
        </div>
        {this.error && <Alert>{this.error}</Alert>}
        <BusyButton
          type="submit"
          class="button-pellmora-outline"
          data-hook="submit-new-card"
          isBusy={this.isBusy}
        >
          {hasFields || this.isBusy ? 'Save Credit Card' : 'Try again'}
        </BusyButton>
      </Form>
    )
  }
}
