import { Component } from 'preact'
import { failureText } from '../../client/failure-text'
import type { CustomerReviews, ExternalReviews } from '../../client/records/review'
import type { ProductModel } from '../../models/product-model'
import { Skeleton } from '../../pieces/skeleton'
import { Stars } from '../../pieces/stars'
import { latestOnly } from '../../tools/latest-only'
import { oneDecimal } from '../../tools/one-decimal'
import { Markup } from '../../view/markup'
import { actions } from '../services/actions'
import { orvixApi } from '../services/orvix-api'
import { ReviewForm } from './review-form'
import { customerReview, externalReview, type ReviewModel } from './review-model'
import { type ProductInput, ShownProduct } from './shown-product'

interface ReviewsProps {
  product?: ProductInput
  /** Leaves the title to the host. */
  headless?: boolean
}

/** Asks for what was said about a product, and again for the next one. */
abstract class Reviews<
  Answer extends CustomerReviews | ExternalReviews,
> extends Component<ReviewsProps> {
  private readonly shown = new ShownProduct()
  private readonly requests = latestOnly()
  private askedFor?: string
  private isAsking = false
  private said?: Answer
  protected abstract ask(product: ProductModel): Promise<Answer | undefined>

  protected get product() {
    return this.shown.modelOf(this.props.product)
  }

  private get isNew() {
    return this.product?.id !== this.askedFor
  }

  /** What was said of the product before is none of this one's. */
  protected get answer() {
    return this.isNew ? undefined : this.said
  }

  protected get isLoading() {
    const canAsk = this.product?.id && this.product.merchants?.length
    return Boolean(canAsk) && !this.answer && (this.isNew || this.isAsking)
  }

  override componentDidMount() {
    this.load()
  }

  override componentDidUpdate() {
    if (this.isNew) this.load()
  }

  protected async load() {
    const { product } = this
    if (this.isNew) this.said = undefined
    this.askedFor = product?.id
    const isLatest = this.requests()
    if (!product?.id || !product.merchants?.length) return
    this.isAsking = true
    try {
      const answer = await this.ask(product)
      if (isLatest()) this.said = answer
    } catch (reason) {
      if (isLatest()) actions.showMessage('Error', failureText(reason))
    }
    if (isLatest()) this.isAsking = false
  }
}

/** What other shoppers say, and a form to join in. */
export class CustomerReviewsMain extends Reviews<CustomerReviews> {
  protected override ask(product: ProductModel) {
    return orvixApi.customerReviews(product)
  }

  render({ headless }: ReviewsProps) {
    const { avarage_rating, ...answer } = this.answer ?? {}
    // A bottle of which nobody has said anything may come without a list.
    const reviews = answer.reviews ?? []
    const number_of_ratings = answer.number_of_ratings ?? 0
    return (
      <section class="reviews">
        {!headless && (
          <Title hook="customer-reviews-title" text="Community Reviews" count={number_of_ratings} />
        )}
        {number_of_ratings > 0 && (
          <>
            <p class="average">
              <strong>{oneDecimal(Number(avarage_rating))}</strong>
              <Stars rating={Number(avarage_rating)} />
              <span class="pm-note">Average based on {number_of_ratings} product ratings</span>
            </p>
            <ul class="review-list">
              {reviews.map(said => (
                <ReviewLine review={customerReview(said)} />
              ))}
            </ul>
          </>
        )}
        {this.isLoading && <Skeleton lines={['40%', '100%', '100%']} />}
        {this.product && !this.isLoading && (
          <ReviewForm
            key={this.product.id}
            product={this.product}
            hasReviews={reviews.length > 0}
            onSubmitted={() => this.load()}
          />
        )}
      </section>
    )
  }
}

/** What critics say; nothing where none has said anything. */
export class ExternalReviewsMain extends Reviews<ExternalReviews> {
  protected override ask(product: ProductModel) {
    return orvixApi.externalReviews(product)
  }

  render({ headless }: ReviewsProps) {
    const { reviews, number_of_ratings } = this.answer ?? {}
    if (!number_of_ratings || !reviews) return null
    return (
      <section class="reviews" data-hook="external-reviews-main-root-container">
        {!headless && (
          <Title
            hook="expert-reviews-title"
            text="Professional Reviews"
            count={number_of_ratings}
          />
        )}
        <ul class="review-list">
          {reviews.map(said => (
            <ReviewLine review={externalReview(said)} />
          ))}
        </ul>
      </section>
    )
  }
}

function ReviewLine({ review: said }: { review: ReviewModel }) {
  const { rating, acronym, reviewerName, date, review, isEmpty } = said
  const isExternal = said.isExternalReview()
  return (
    <li class="review" data-hook={`single-${isExternal ? 'external' : 'customer'}-review-line`}>
      <p>
        <span class="review-rating">{rating}</span>
        {!isExternal && <Stars rating={Number(rating) || 0} />}
        <b>{isExternal ? acronym : shortName(reviewerName)}</b>
        <span class="pm-note">{isExternal ? reviewerName : longDate(date)}</span>
      </p>
      <Markup plain text={review} class={isEmpty ? 'empty-review' : ''} />
    </li>
  )
}

function Title({ hook, text, count }: { hook: string; text: string; count: number }) {
  return (
    <h2 data-hook={hook}>
      {text}
      {count > 0 && <span class="pm-note">{` (${count} Review${count > 1 ? 's' : ''})`}</span>}
    </h2>
  )
}

/** "Ines M.": nobody finds out a reviewer's family name here. */
function shortName(name?: string | null): string {
  const [first = '', ...others] = (name ?? '').trim().split(/\s+/)
  return [first, ...others.map(([initial]) => `${initial}.`)].join(' ')
}

function longDate(text?: string): string {
  const date = new Date(text ?? '')
  return Number.isNaN(+date) ? '' : date.toLocaleDateString('en-US', { dateStyle: 'long' })
}
