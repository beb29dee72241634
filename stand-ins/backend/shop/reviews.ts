/*
 * Invents up to four reviews for a rated product from a fixed set of samples. Nothing is random,
 * so a product gets the same reviews on every call.
 */
import type { CustomerReviews } from '../../../src/client/records/review'
import type { Product } from './products'

export type Review = NonNullable<CustomerReviews['reviews']>[number]

const sampleReviews: [name: string, words: string][] = [
  ['Priya N.', 'Bought one, came back for six.'],
  ['Tom', 'Exactly as described, and cold when it arrived.'],
  ['Lucille B.', 'My sister took the rest of the bottle home. That says it all.'],
  ['Andre', 'Nice, though I would let it breathe a little longer.'],
  ['Hannah K.', ''],
  ['Jorge', 'Very good with what we grilled. The notes on the page are honest.'],
]

export function initialReviews({ id, rating }: Product): Review[] {
  if (!rating) return []
  const [average, count] = rating
  // The id's length picks the first sample, and the index wraps around at the end.
  // "brinewater-gin" has 14 characters, and 14 % 6 = 2, so its reviews start with the third
  // sample.
  const first = id.length % sampleReviews.length
  return sampleReviews.slice(0, Math.min(4, count)).map((_, index) => {
    const [name, words] = sampleReviews[(first + index) % sampleReviews.length]!
    return {
      reviewer_name: name,
      rating: index === 1 && average < 4.6 ? 4 : 5,
      created_at: new Date(Date.UTC(2024, 10 - index * 2, 3 + index * 5)).toISOString(),
      review: words,
      is_empty_review: !words,
    }
  })
}
