/*
 * Shows a recipe's stars and sends the shopper's rating when one is pressed. The pressed value
 * replaces the average before the request is answered; success then takes the handler away from
 * the stars, and failure shows a message. The state lives in plain fields, so a change appears
 * with the next render.
 */
import { Component } from 'preact'
import { dataOrThrow } from '../../../client/data-or-throw'
import { orvix } from '../../../client/orvix'
import type { RecipeRecord } from '../../../client/records/recipe'
import { messages } from '../../../common/message-service'
import { recoverFocus } from '../../../pieces/recover-focus'
import { Stars } from '../../../pieces/stars'
import { LatestOnly } from '../../../tools/latest-only'

interface RecipeRatingProps {
  recipe: RecipeRecord
}

const ACCEPTED_RATING_LABEL = 'Your rating counts'

/** The average rating of a recipe, or the shopper's own, which they can't change once it is accepted. */
export class RecipeRating extends Component<RecipeRatingProps> {
  private ownRating?: number
  private isAccepted = false
  private readonly latestRequest = new LatestOnly()

  /**
   * An arrow function, because the stars call it without its component.
   */
  private readonly send = async (rate: number) => {
    const isLatest = this.latestRequest.start()
    this.ownRating = rate
    try {
      await dataOrThrow(orvix().postRecipeRating(this.props.recipe.id, rate))
      this.isAccepted = true
    } catch (failure) {
      messages().failure(failure)
      // An older failure must not erase a newer choice: if 2 and then 4 are sent and the 2 fails,
      // the 4 stays.
      if (isLatest()) this.ownRating = undefined
    }
  }

  render({ recipe }: RecipeRatingProps) {
    // The average is the default for undefined, so clearing ownRating is enough to bring it back.
    const { isAccepted, ownRating = recipe.recipe_rating } = this
    return (
      <p class="recipe-rating">
        <Stars rating={ownRating} onRate={isAccepted ? undefined : this.send} />
        {isAccepted && (
          // The pressed star is no longer a button, so the focus moves here.
          <i
            ref={recoverFocus}
            tabIndex={-1}
            class="fa fa-check"
            role="img"
            aria-label={ACCEPTED_RATING_LABEL}
          />
        )}
      </p>
    )
  }
}
