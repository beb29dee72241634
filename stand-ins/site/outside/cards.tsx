/*
 * Turns a card into a nonce in two ways. `InPageCardForm` holds the card data itself and sends it
 * with `requestCardNonce`; `HostedCardForm` only provides empty containers, has `openCardFields`
 * fill them and later asks these fields for the nonce. Both use the same client token and show the
 * nonce below the form, but the first reports errors field by field and the second as a single
 * text.
 */
import { Component } from 'preact'
import { failureText } from '../../../src/client/failure-text'
import { type CardFields, openCardFields } from '../../../src/outside/payments/card-fields'
import {
  type CardFieldErrors,
  type CardFormData,
  requestCardNonce,
} from '../../../src/outside/payments/card-nonce'
import { redraw } from '../../../src/view/redraw'
import { createButtonHandler } from '../pieces/button-handler'

/** Card forms need a token. In the shop, the backend returns one for each customer. */
const CLIENT_TOKEN = 'client-june'

/**
 * The form takes its inputs and their order from these keys. The `Record` type makes the compiler
 * ask for a label when `CardFormData` gets another field.
 */
const LABELS: Record<keyof CardFormData, string> = {
  cardholderName: 'Name',
  number: 'Card number',
  expirationDate: 'Expires',
  cvv: 'CVV',
  zipcode: 'Zip code',
}

/** Gets a nonce for a card that the shopper types into a form of our own page. */
export class InPageCardForm extends Component {
  private nonce = ''
  private errors: CardFieldErrors = {}
  /**
   * The inputs write straight into this object as the shopper types, so a submit sends the current
   * text without reading the form.
   */
  private readonly card: CardFormData = {
    cardholderName: 'June Marlowe',
    number: '4242 4242 4242 4242',
    expirationDate: '12/41',
    cvv: '123',
    zipcode: '02903',
  }

  private readonly requestNonce = async (event: Event) => {
    // Without this the browser would submit the form itself and load the page anew, which would
    // lose the nonce.
    event.preventDefault()
    // Clears both results, so that an old nonce never stands beside new errors.
    Object.assign(this, { nonce: '', errors: {} })
    try {
      this.nonce = await requestCardNonce(CLIENT_TOKEN, this.card)
    } catch (errors) {
      // The rejection has to be an object with a message for each faulty field, because `render`
      // lists its entries: `{ cvv: 'Too short' }` becomes "cvv: Too short".
      this.errors = errors as CardFieldErrors
    }
    redraw()
  }

  render() {
    return (
      <section>
        <h2>A card in our own form</h2>
        <p>4000 0000 0000 0002 gets a nonce, too, but the store’s bank declines it.</p>
        <form class="outside-row" onSubmit={this.requestNonce}>
          {(Object.keys(LABELS) as (keyof CardFormData)[]).map(name => (
            <label key={name}>
              {LABELS[name]}
              <input
                value={this.card[name]}
                onInput={({ currentTarget }) => {
                  this.card[name] = currentTarget.value
                }}
              />
            </label>
          ))}
          <button type="submit" class="site">
            Save card
          </button>
        </form>
        <output>{this.nonce}</output>
        {Object.entries(this.errors).map(([field, message]) => (
          <output key={field} class="failed">
            {field}: {message}
          </output>
        ))}
      </section>
    )
  }
}

/**
 * Each key is used twice: as the name of the field and in the id of its container, so `cvv`
 * belongs to `#hosted-cvv`.
 */
const PLACEHOLDERS = {
  number: '1111 1111 1111 1111',
  postalCode: '11111',
  expirationDate: 'MM/YY',
  cvv: '111',
} as const

/** Gets a nonce for a card that the shopper types into the payment processor's own frames. */
export class HostedCardForm extends Component {
  /**
   * True from the start, because the fields are still being opened after the first render.
   */
  busy = true
  errorText = ''
  private nonce = ''
  private fields?: CardFields

  /**
   * Waits for the mount because the fields are given selectors, and their containers must be in
   * the document by then.
   */
  override async componentDidMount() {
    const fields = Object.entries(PLACEHOLDERS).map(([name, placeholder]) => [
      name,
      { container: `#hosted-${name}`, placeholder },
    ])
    try {
      this.fields = await openCardFields(CLIENT_TOKEN, {
        fields: Object.fromEntries(fields),
        styles: { '.invalid': { color: '#7a2335' } },
        // The second argument sets or removes the class outright, so repeated reports of the same
        // state change nothing.
        onValidity: (container, canBeValid) => container.classList.toggle('failed', !canBeValid),
      })
    } catch (failure) {
      // `fields` stays undefined after a failure, which keeps the save button disabled although
      // `busy` ends.
      this.errorText = failureText(failure)
    }
    this.busy = false
    redraw()
  }

  override componentWillUnmount() {
    void this.fields?.remove()
  }

  private readonly requestNonce = createButtonHandler(this, async () => {
    // Drops the old nonce first, so that it can't come back once a later attempt has failed.
    this.nonce = ''
    this.nonce = (await this.fields?.tokenize('June Marlowe')) ?? ''
  })

  render() {
    return (
      <section>
        <h2>A card in the processor’s fields</h2>
        <div class="outside-row">
          {Object.keys(PLACEHOLDERS).map(name => (
            <div key={name} id={`hosted-${name}`} class="outside-hosted" />
          ))}
          <button
            type="button"
            class="site"
            disabled={this.busy || !this.fields}
            onClick={() => this.requestNonce()}
          >
            Save hosted card
          </button>
        </div>
        <output class={this.errorText && 'failed'}>{this.errorText || this.nonce}</output>
      </section>
    )
  }
}
