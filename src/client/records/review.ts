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

/** Reviews of a product by wine critics and magazines. */
export interface ExternalReviews {
  reviews?: {
    /** The critic or the magazine, like "The Cork Ledger". */
    pretty_name?: string
    /** The short form of `pretty_name`, like "CL". */
    acronym?: string
    rating?: number | string
    review?: string
  }[]
  number_of_ratings?: number
}
