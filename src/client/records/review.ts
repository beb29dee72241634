export interface CustomerReviews {
  reviews?: {
    reviewer_name?: string
    rating?: number
    created_at?: string
    review?: string
    is_empty_review?: boolean
  }[]
  /** The backend's spelling of "average". */
  avarage_rating?: number
  number_of_ratings?: number
}

export interface ExternalReviews {
  reviews?: { pretty_name?: string; rating?: number | string; acronym?: string; review?: string }[]
  number_of_ratings?: number
}
