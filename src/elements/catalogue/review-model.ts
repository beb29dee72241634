import type { CustomerReviews, ExternalReviews } from '../../client/records/review'

type Said<Answer extends { reviews?: unknown[] }> = NonNullable<Answer['reviews']>[number]

/** What a shopper or a critic says of a product. */
export class ReviewModel {
  declare readonly type?: 'external'
  declare readonly reviewerName?: string
  declare readonly rating?: number | string
  declare readonly review?: string
  /** A critic's paper, as in "WS". */
  declare readonly acronym?: string
  declare readonly date?: string
  declare readonly isEmpty?: boolean

  constructor(fields: Partial<ReviewModel>) {
    Object.assign(this, fields)
  }

  isExternalReview(): boolean {
    return this.type === 'external'
  }
}

export function customerReview(said: Said<CustomerReviews>): ReviewModel {
  const { reviewer_name: reviewerName, created_at: date, is_empty_review: isEmpty } = said
  const { rating, review } = said
  return new ReviewModel({ reviewerName, rating, date, review, isEmpty })
}

export function externalReview(said: Said<ExternalReviews>): ReviewModel {
  const { pretty_name: reviewerName, rating, acronym, review } = said
  return new ReviewModel({ type: 'external', reviewerName, rating, acronym, review })
}
