import type { CustomerReviews, ExternalReviews } from '../../client/records/review'

type ReviewRecord<Answer extends { reviews?: unknown[] }> = NonNullable<Answer['reviews']>[number]

/** A shopper's or a critic's review of a product. */
export class ReviewModel {
  declare readonly type?: 'external'
  declare readonly reviewerName?: string
  declare readonly rating?: number | string
  declare readonly review?: string
  /** The short name of a critic's magazine, like "WS". */
  declare readonly acronym?: string
  declare readonly date?: string
  /** The reviewer has given a rating without a text. */
  declare readonly isEmpty?: boolean

  constructor(fields: Partial<ReviewModel>) {
    Object.assign(this, fields)
  }

  /** Whether a critic has written the review, and not a shopper. */
  isExternalReview(): boolean {
    return this.type === 'external'
  }
}

export function toCustomerReview(record: ReviewRecord<CustomerReviews>): ReviewModel {
  const { reviewer_name: reviewerName, created_at: date, is_empty_review: isEmpty } = record
  const { rating, review } = record
  return new ReviewModel({ reviewerName, rating, date, review, isEmpty })
}

export function toCriticReview(record: ReviewRecord<ExternalReviews>): ReviewModel {
  const { pretty_name: reviewerName, rating, acronym, review } = record
  return new ReviewModel({ type: 'external', reviewerName, rating, acronym, review })
}
