import { Component, createRef, type RefObject } from 'preact'
import { failureText } from '../../../client/failure-text'
import { userDetails } from '../../../client/operations/for-elements'
import { type CardFields, openCardFields } from '../../../outside/payments/card-fields'
import { Alert } from '../../../pieces/alert'
import { Form } from '../../../pieces/form'
import { throughSite } from '../../services/orvix-api'
import { BusyButton } from '../busy-button'
import type { StepProps } from '../checkout-steps'

const backend = throughSite({ userDetails })

/** The processor's fields: the ids of their places are known out there. */
const HOSTED = {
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
type Hosted = keyof typeof HOSTED

/** A page may have several of these forms. Each gets the first number that is free: its ids end with it. */
const numbers = new Set<number>()

function takeNumber(): number {
  let number = 1
  while (numbers.has(number)) number++
  numbers.add(number)
  return number
}

/** Asks for a card in fields of the payment processor: this page never sees it. */
export class NewCardForm extends Component<StepProps> {
  private readonly places = Object.fromEntries(
    Object.keys(HOSTED).map(name => [name, createRef<HTMLDivElement>()]),
  ) as Record<Hosted, RefObject<HTMLDivElement>>
  private cardholdersName = ''
  private fields?: CardFields
  /** The places of fields that can't become valid by typing on, or were not valid when saved. */
  private readonly invalid = new Set<HTMLElement | null>()
  private isBusy = true
  private fault = ''
  private isGone = false
  private readonly number = takeNumber()

  override componentDidMount() {
    void this.open()
  }

  override componentWillUnmount() {
    this.isGone = true
    numbers.delete(this.number)
    void this.fields?.remove()
  }

  private readonly open = async () => {
    this.isBusy = true
    this.fault = ''
    try {
      const fields = await openCardFields(await this.token(), {
        styles: this.styles(),
        fields: Object.fromEntries(
          Object.entries(HOSTED).map(([name, { placeholder }]) => [
            name,
            { container: this.places[name as Hosted].current!, placeholder },
          ]),
        ),
        onValidity: (container, canBeValid) => {
          // No other event tells of what is typed in the processor's frames.
          this.props.store.ensureFormOpen('credit_card')
          if (canBeValid) this.invalid.delete(container)
          else this.invalid.add(container)
        },
      })
      if (this.isGone) return void fields.remove()
      this.fields = fields
    } catch (reason) {
      this.fault = failureText(reason)
    }
    this.isBusy = false
  }

  private async token(): Promise<string> {
    const known = this.props.store.customer?.client_token
    return known || ((await backend.userDetails())?.data?.Token ?? '')
  }

  /** Our sheets don't reach into the processor's frames. */
  private styles() {
    const look = getComputedStyle(this.places.number.current!)
    const color = (name: string) => ({ color: look.getPropertyValue(`--pm-${name}`).trim() })
    return {
      input: { 'font-size': '16px', 'font-family': look.fontFamily, ...color('ink') },
      '.invalid': color('error'),
      '::placeholder': color('soft'),
    }
  }

  private readonly save = async () => {
    const { fields } = this
    if (!fields || this.isBusy) return
    this.fault = this.checkFields(fields)
    if (this.fault) return
    this.isBusy = true
    try {
      await this.props.store.addCard(fields.tokenize(this.cardholdersName))
    } catch (reason) {
      this.fault = failureText(reason)
      console.error('error tokenize', this.fault)
    }
    this.isBusy = false
  }

  /** Marks what is empty or wrong, and tells the shopper its names. */
  private checkFields(fields: CardFields): string {
    const wrong = fields.incompleteFields()
    for (const place of wrong) this.invalid.add(place)
    const labels = Object.entries(HOSTED).flatMap(([name, { label }]) =>
      wrong.includes(this.places[name as Hosted].current!) ? label : [],
    )
    return labels.length ? `Please check: ${labels.join(', ')}` : ''
  }

  /** The first form has the ids that sites know. */
  private ownId(id: string) {
    return this.number === 1 ? id : `${id}-${this.number}`
  }

  private hosted(name: Hosted) {
    const { label, icon } = HOSTED[name]
    const id = this.ownId(HOSTED[name].id)
    const place = this.places[name]
    const isInvalid = this.invalid.has(place.current)
    return (
      <div>
        <label class={`hosted-field--label ${isInvalid ? 'invalid' : ''}`} for={id}>
          <i class={`fa fa-${icon}`} /> {label}
        </label>
        <div class={`pm-input ${this.isBusy ? 'pm-skeleton' : ''}`} id={id} ref={place} />
      </div>
    )
  }

  render() {
    const hasFields = this.fields !== undefined
    return (
      <Form onSubmit={hasFields ? this.save : this.open}>
        <div>
          <label class="hosted-field--label" for={this.ownId('cardholderName')}>
            <i class="fa fa-user" /> Cardholder's Name
          </label>
          <input
            class={`pm-input ${this.isBusy ? 'pm-skeleton' : ''}`}
            id={this.ownId('cardholderName')}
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
        {this.hosted('number')}
        <div class="field-row">
          {this.hosted('postalCode')}
          {this.hosted('expirationDate')}
          {this.hosted('cvv')}
        </div>
        {this.fault && <Alert>{this.fault}</Alert>}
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
