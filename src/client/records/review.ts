/** The reviews that shoppers have written about a product. */
export interface CustomerReviews {
  reviews?: {
    reviewer_name?: string
    rating?: number
    created_at?: string
    review?: string
    /** Whether the shopper has only given stars, and written no text. */
    is_empty_review?: boolean
  }[]
  /** The backend's spelling of "average". */
  avarage_rating?: number
  number_of_ratings?: number
}

/** Reviews of a product by others than shoppers. The page shows the reviewer's `acronym`. */
export interface ExternalReviews {
  reviews?: { pretty_name?: string; rating?: number | string; acronym?: string; review?: string }[]
  number_of_ratings?: number
}
