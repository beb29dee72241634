/*
 * Loads the reviews of a product and shows them in two kinds of sections, for shoppers' and for
 * critics' reviews. The base class decides when to ask and which answer still counts; a subclass
 * supplies the request and draws from `answer`. Both turn their records into a `ReviewModel`, so
 * that one line component can draw either kind. A submitted review calls `load` again for the same
 * product.
 */
import { Component } from 'preact'
import { failureText } from '../../client/failure-text'
import type { CustomerReviews, ExternalReviews } from '../../client/records/review'
import type { ProductModel } from '../../models/product-model'
import { Skeleton } from '../../pieces/skeleton'
import { Stars } from '../../pieces/stars'
import { LatestOnly } from '../../tools/latest-only'
import { oneDecimal } from '../../tools/one-decimal'
import { Markup } from '../../view/markup'
import { actions } from '../services/actions'
import { backendApi } from '../services/backend-api'
import { type ProductInput, ProductModelCache } from './product-model-cache'
import { ReviewForm } from './review-form'
import { type ReviewModel, toCriticReview, toCustomerReview } from './review-model'

interface ReviewsProps {
  product?: ProductInput
  /** Hides the title, for pages that show a title of their own. */
  headless?: boolean
}

/** Loads the reviews of `props.product`, again for each new product. Subclasses show them. */
abstract class ReviewsBase<
  Answer extends CustomerReviews | ExternalReviews,
> extends Component<ReviewsProps> {
  private readonly modelCache = new ProductModelCache()
  private readonly latestRequest = new LatestOnly()
  /**
   * The id that `load` last ran for, even if it sent no request because the product had no id or
   * no merchants.
   */
  private requestedProductId?: string
  private isRequesting = false
  /**
   * Stays in place while the same product loads again, so the list doesn't vanish after a review
   * is submitted.
   */
  private lastAnswer?: Answer
  protected abstract fetchReviews(product: ProductModel): Promise<Answer | undefined>

  protected get product() {
    return this.modelCache.getModel(this.props.product)
  }

  private get hasProductChanged() {
    // Compares ids and not objects, so a new object for the same product causes no new request.
    // Without a product both sides are undefined, which counts as unchanged.
    return this.product?.id !== this.requestedProductId
  }

  /** The reviews of the current product. Undefined until they have loaded. */
  protected get answer() {
    // A new product is drawn once before `componentDidUpdate` calls `load`. This check keeps the
    // previous product's reviews out of that render.
    return this.hasProductChanged ? undefined : this.lastAnswer
  }

  protected get isLoading() {
    // `load` sends no request without an id and merchants, so nothing may look as if it were
    // loading then. `hasProductChanged` covers the first render, before `load` has run. After a
    // failure both flags are false, and the form shows without a list.
    const canAsk = this.product?.id && this.product.merchants?.length
    return Boolean(canAsk) && !this.answer && (this.hasProductChanged || this.isRequesting)
  }

  override componentDidMount() {
    this.load()
  }

  override componentDidUpdate() {
    // `load` notes the id before it waits for anything, so the next update finds no change and
    // doesn't ask again.
    if (this.hasProductChanged) this.load()
  }

  protected async load() {
    const { product } = this
    // Must stay above the next line, which makes `hasProductChanged` false. For a repeated load of
    // the same product the old answer is kept.
    if (this.hasProductChanged) this.lastAnswer = undefined
    this.requestedProductId = product?.id
    // Starts before the early return, so that an older request is outdated even if the new product
    // can't be asked for.
    const isLatest = this.latestRequest.start()
    if (!product?.id || !product.merchants?.length) return
    this.isRequesting = true
    try {
      const answer = await this.fetchReviews(product)
      if (isLatest()) this.lastAnswer = answer
    } catch (reason) {
      // A failure for a product that is no longer shown stays silent, just as its answer is
      // dropped.
      if (isLatest()) actions.showMessage('Error', failureText(reason))
    }
    // An outdated request leaves the flag alone, because a newer one may still be running.
    if (isLatest()) this.isRequesting = false
  }
}

/** Reviews by shoppers, and a form to write a review. */
export class CustomerReviewsSection extends ReviewsBase<CustomerReviews> {
  protected override fetchReviews(product: ProductModel) {
    return backendApi.customerReviews(product)
  }

  render({ headless }: ReviewsProps) {
    const { avarage_rating, ...answer } = this.answer ?? {}
    // The answer for a product without reviews may have no list.
    const reviews = answer.reviews ?? []
    // This count, and not the length of the list, decides whether the average and the list show.
    // At 0 a missing average is never drawn as NaN.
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
              {reviews.map(record => (
                <ReviewLine review={toCustomerReview(record)} />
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

/** Reviews by critics. Shows nothing if there are none. */
export class CriticReviewsSection extends ReviewsBase<ExternalReviews> {
  protected override fetchReviews(product: ProductModel) {
    return backendApi.externalReviews(product)
  }

  render({ headless }: ReviewsProps) {
    const { reviews, number_of_ratings } = this.answer ?? {}
    // Also true while loading and after a failure, so this section has no skeleton and takes no
    // space until there is something to show.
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
          {reviews.map(record => (
            <ReviewLine review={toCriticReview(record)} />
          ))}
        </ul>
      </section>
    )
  }
}

/**
 * A critic's line has the magazine's short name in bold and the reviewer's name beside it. A
 * shopper's line has stars, the shortened name and the date. A rating that isn't a number draws as
 * 0 stars, but its text still shows.
 */
function ReviewLine({ review: record }: { review: ReviewModel }) {
  const { rating, acronym, reviewerName, date, review, isEmpty } = record
  const isExternal = record.isExternalReview()
  return (
    <li class="review" data-hook={`single-${isExternal ? 'external' : 'customer'}-review-line`}>
      <p>
        <span class="review-rating">{rating}</span>
        {!isExternal && <Stars rating={Number(rating) || 0} />}
        <b>{isExternal ? acronym : shortName(reviewerName)}</b>
        <span class="pm-note">{isExternal ? reviewerName : longDate(date)}</span>
      </p>
      <Markup untrusted text={review} class={isEmpty ? 'empty-review' : ''} />
    </li>
  )
}

/**
 * A count of 1 adds "(1 Review)", 3 adds "(3 Reviews)", and 0 leaves the title alone.
 */
function Title({ hook, text, count }: { hook: string; text: string; count: number }) {
  return (
    <h2 data-hook={hook}>
      {text}
      {count > 0 && <span class="pm-note">{` (${count} Review${count > 1 ? 's' : ''})`}</span>}
    </h2>
  )
}

/** Turns "Ines Moreau" into "Ines M.", because this page must not show family names. */
function shortName(name?: string | null): string {
  // Each word after the first becomes an initial, so "Ann Lee Gray" gives "Ann L. G.". A missing
  // or blank name gives an empty text.
  const [first = '', ...others] = (name ?? '').trim().split(/\s+/)
  return [first, ...others.map(([initial]) => `${initial}.`)].join(' ')
}

function longDate(text?: string): string {
  // A missing or unreadable date becomes an invalid `Date`, whose number is NaN. It shows as
  // nothing instead of "Invalid Date".
  const date = new Date(text ?? '')
  return Number.isNaN(+date) ? '' : date.toLocaleDateString('en-US', { dateStyle: 'long' })
}
