/*
 * Shows a button that opens a form for stars and a text, and sends both to the backend. The draft
 * is kept in the component's fields: closing the form or a failed request leaves it there, while a
 * successful one clears the text and closes the form. When another shopper signs in, the draft is
 * dropped, so that it can't be sent in that shopper's name.
 */
import { Component } from 'preact'
import { failureText } from '../../client/failure-text'
import { customerStore } from '../../models/customer-store'
import { onOtherShopperSignIn } from '../../models/on-possible-sign-out'
import type { ProductModel } from '../../models/product-model'
import { Alert } from '../../pieces/alert'
import { Stars } from '../../pieces/stars'
import { actions } from '../services/actions'
import { backendApi } from '../services/backend-api'

interface ReviewFormProps {
  product: ProductModel
  /**
   * Only chooses the words on the button.
   */
  hasReviews: boolean
  onSubmitted(): void
}

/**
 * A form for a review. Guests can't open it. As long as the page doesn't know who is signed in, anybody can
 * open the form, but the backend refuses a guest's review.
 */
export class ReviewForm extends Component<ReviewFormProps> {
  private isOpen = false
  private rating = 5
  private review = ''
  private error?: string
  private isSending = false
  /**
   * Listens from the creation of the component until it unmounts. `isSending` stays as it is, so a
   * request that is under way still blocks a second one.
   */
  private readonly stopListening = onOtherShopperSignIn(() => {
    this.review = ''
    this.rating = 5
    this.isOpen = false
    this.error = undefined
  })

  override componentWillUnmount() {
    this.stopListening()
  }

  private async send() {
    // The submit button is marked as busy but not disabled, so a second click gets here and must
    // be dropped.
    if (this.isSending) return
    this.isSending = true
    this.error = undefined
    try {
      // An empty text goes out as undefined, which lets a shopper give a rating without a text.
      await backendApi.customerReview(this.props.product, this.review || undefined, this.rating)
      this.review = ''
      this.isOpen = false
      // Comes after the backend has accepted the review, so that the parent can load a list that
      // may include it.
      this.props.onSubmitted()
    } catch (reason) {
      this.error = failureText(reason)
      actions.showMessage('Error', this.error)
    }
    // Runs after a failure too, because the catch block doesn't throw again. Otherwise the shopper
    // couldn't retry.
    this.isSending = false
  }

  render({ hasReviews }: ReviewFormProps) {
    // Null is a guest, for whom the button is disabled and an open form is hidden. Undefined means
    // not known yet: the note shows, but the form can be opened.
    const customer = customerStore().getCustomer()
    return (
      <div class="write-review">
        <button
          type="button"
          class="button-pellmora-outline"
          aria-expanded={this.isOpen}
          disabled={customer === null}
          onClick={() => {
            this.isOpen = !this.isOpen
          }}
        >
          {hasReviews ? 'Write a review' : 'Be the first to write a review'}
        </button>
        {!customer && <p class="pm-note">Note: You must be logged in to review.</p>}
        {this.isOpen && customer !== null && this.renderForm()}
      </div>
    )
  }

  private renderForm() {
    return (
      <form
        class="pm-form review-form"
        onSubmit={event => {
          // Without this, the browser would submit the form itself and leave the page.
          event.preventDefault()
          this.send()
        }}
      >
        <div class="review-rating-row">
          <span>Rating</span>
          <Stars
            rating={this.rating}
            onRate={rating => {
              this.rating = rating
            }}
          />
          <span>{this.rating} stars</span>
        </div>
        <label>
          Review
          <textarea
            class="pm-input"
            value={this.review}
            onInput={event => {
              this.review = event.currentTarget.value
            }}
          />
        </label>
        {this.error && <Alert>{this.error}</Alert>}
        <button type="submit" class="button-stable" aria-busy={this.isSending}>
          Submit
        </button>
      </form>
    )
  }
}
