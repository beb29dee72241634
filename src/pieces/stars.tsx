interface StarsProps {
  /** 0 to 5, or missing if nobody has rated yet. */
  rating?: number | null
  onRate?(rating: number): void
}

const STARS = [1, 2, 3, 4, 5]

/** A rating as text, for screen readers. */
export function ratingLabel(rating?: number | null): string {
  return rating ? `${Math.round(rating * 10) / 10} of 5 stars` : 'No ratings yet'
}

/** A rating as five stars. With `onRate`, the shopper can tap a star to rate. */
export function Stars({ rating, onRate }: StarsProps) {
  const given = rating ?? 0
  if (!onRate)
    return (
      <span class="pm-stars" role="img" aria-label={ratingLabel(rating)}>
        {STARS.map(star => (
          <i class={starClasses(star, given)} />
        ))}
      </span>
    )
  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset can't be a part of a line of text
    <span class="pm-stars" role="group" aria-label="Rating">
      {STARS.map(star => (
        <button
          type="button"
          aria-label={star === 1 ? '1 star' : `${star} stars`}
          aria-pressed={star === given}
          onClick={() => onRate(star)}
        >
          <i class={`${starClasses(star, given)} clickable`} />
        </button>
      ))}
    </span>
  )
}

/** The classes of a full, half or empty star. With a rating of 3.5, the fourth star is half. */
function starClasses(star: number, rating: number) {
  const rest = rating - star + 1
  if (rest < 0.5) return 'fa fa-star empty'
  return `fa fa-star full pm-primary-alt-color ${rest < 1 ? 'half' : ''}`
}
