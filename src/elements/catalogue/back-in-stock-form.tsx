/*
 * Takes a phone number and registers it with the backend for one product at one store. Typing
 * updates `phone`, and `canSend` decides both whether the button is enabled and whether `send`
 * goes ahead. Success replaces the form with a word of thanks, while a failure leaves the form and
 * the typed number in place for another try.
 */
import { Component } from 'preact'
import { failureText } from '../../client/failure-text'
import { Alert } from '../../pieces/alert'
import { normalizePhone, phoneDigits } from '../../pieces/field-rules'
import { isPresent } from '../../tools/is-blank'
import { actions } from '../services/actions'
import { backendApi } from '../services/backend-api'

interface BackInStockFormProps {
  /** The shopper's address: a place of the maps service, or an address record. */
  addressObj?: object | null
  productId?: string
  /** Not a search text, but descriptions of the wanted size, like `{ quantity: 750, measure: "ml" }`. */
  productQuery: unknown[]
  merchantId?: string
}

/** Asks for a phone number, to which the store sends a message when the product is back in stock. */
export class BackInStockForm extends Component<BackInStockFormProps> {
  /**
   * Kept as typed, and trimmed only for checking and sending, so the field's text doesn't change
   * under the shopper's hands.
   */
  private phone = ''
  private isSending = false
  /**
   * Never goes back to false: another request needs a new instance of the component, for example
   * through another `key`.
   */
  private isSent = false
  private failure?: string

  private canSend() {
    const { addressObj, merchantId } = this.props
    const isReady = isPresent(addressObj) && merchantId && !this.isSending
    return Boolean(isReady && phoneDigits(this.phone.trim()))
  }

  private async send() {
    const { addressObj, productId, productQuery, merchantId } = this.props
    // Ensures that `merchantId` and `addressObj` are there, on which the `!` marks below rely. It
    // also drops a second submit while the first is under way, as `isSending` is set before the
    // first `await`.
    if (!this.canSend()) return
    this.isSending = true
    this.failure = undefined
    try {
      await backendApi.createAvailabilityNotification(
        productId,
        productQuery,
        merchantId!,
        addressObj!,
        normalizePhone(this.phone.trim()),
      )
      this.isSent = true
    } catch (reason) {
      this.failure = failureText(reason)
      actions.showMessage('Error', this.failure)
    }
    // Reached after success and failure alike, because the `catch` doesn't throw again. If it
    // stayed true, `canSend` would block every retry.
    this.isSending = false
  }

  render() {
    return (
      <div class="availability-notification">
        <p>Add your phone number to get notified once it becomes available.</p>
        {this.isSent ? (
          <p role="status">Thanks, we'll let you know once it becomes available.</p>
        ) : (
          <form
            onSubmit={event => {
              // Otherwise the browser would submit the form itself and load a page.
              event.preventDefault()
              this.send()
            }}
          >
            <input
              class="pm-input"
              type="tel"
              autocomplete="tel"
              aria-label="Phone number"
              placeholder="123-456-7890"
              value={this.phone}
              onInput={event => {
                this.phone = event.currentTarget.value
              }}
            />
            {this.failure && <Alert>{this.failure}</Alert>}
            <button
              type="submit"
              class="pm-btn"
              disabled={!this.canSend()}
              aria-busy={this.isSending}
            >
              Notify Me
            </button>
          </form>
        )}
      </div>
    )
  }
}
