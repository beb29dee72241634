import { Component } from 'preact'
import { accepted } from '../../../client/accepted'
import { orvix } from '../../../client/orvix'
import type { RecipeRecord } from '../../../client/records/recipe'
import { messages } from '../../../common/message-service'
import { catchFocus } from '../../../pieces/catch-focus'
import { Stars } from '../../../pieces/stars'
import { latest } from '../../../tools/latest'

interface RecipeRatingProps {
  recipe: RecipeRecord
}

const COUNTED = 'Your rating counts'

/** What others think of a recipe, until the shopper has said what she thinks: that she can do once. */
export class RecipeRating extends Component<RecipeRatingProps> {
  private rate?: number
  private isCounted = false
  private readonly choices = latest()

  private readonly send = async (rate: number) => {
    const isLatest = this.choices()
    this.rate = rate
    try {
      await accepted(orvix().postRecipeRating(this.props.recipe.id, rate))
      this.isCounted = true
    } catch (failure) {
      messages().error(failure)
      if (isLatest()) this.rate = undefined
    }
  }

  render({ recipe }: RecipeRatingProps) {
    const { isCounted, rate = recipe.recipe_rating } = this
    return (
      <p class="recipe-rating">
        <Stars rating={rate} onRate={isCounted ? undefined : this.send} />
        {isCounted && (
          // The star that she has pressed is no button any more.
          <i ref={catchFocus} tabIndex={-1} class="fa fa-check" role="img" aria-label={COUNTED} />
        )}
      </p>
    )
  }
}
