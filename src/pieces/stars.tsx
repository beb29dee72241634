interface StarsProps {
  /** 0 to 5; none as long as nobody has rated. */
  rating?: number | null
  /** Makes it a rating to give: a whole number from 1 to 5. */
  onRate?(rating: number): void
}

const STARS = [1, 2, 3, 4, 5]

/** What a rating is called for those who don't see its stars. */
export function ratingLabel(rating?: number | null): string {
  return rating ? `${Math.round(rating * 10) / 10} of 5 stars` : 'No ratings yet'
}

/** A rating to read, or to give. */
export function Stars({ rating, onRate }: StarsProps) {
  const given = rating ?? 0
  if (!onRate)
    return (
      <span class="pm-stars" role="img" aria-label={ratingLabel(rating)}>
        {STARS.map(star => (
          <i class={starOf(star, given)} />
        ))}
      </span>
    )
  return (
    // biome-ignore lint/a11y/useSemanticElements: it stands within a line of text
    <span class="pm-stars" role="group" aria-label="Rating">
      {STARS.map(star => (
        <button
          type="button"
          aria-label={star === 1 ? '1 star' : `${star} stars`}
          aria-pressed={star === given}
          onClick={() => onRate(star)}
        >
          <i class={`${starOf(star, given)} clickable`} />
        </button>
      ))}
    </span>
  )
}

/** Full, half or empty, by how much of the rating is left for this star. */
function starOf(star: number, rating: number) {
  const left = rating - star + 1
  if (left < 0.5) return 'fa fa-star empty'
  return `fa fa-star full pm-primary-alt-color ${left < 1 ? 'half' : ''}`
}
