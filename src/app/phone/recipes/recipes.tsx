import { Component } from 'preact'
import { accepted } from '../../../client/accepted'
import { orvix } from '../../../client/orvix'
import type { RecipeRecord } from '../../../client/records/recipe'
import { wordsFor } from '../../../client/words-for'
import { NotLoaded } from '../../../pieces/not-loaded'
import { PlaceholderPage } from '../../../pieces/placeholder-page'
import { Spinner } from '../../../pieces/spinner'
import { KeptList } from '../../../store-front/kept-list'
import { safeUrl } from '../../../tools/safe-url'

interface RecipesProps {
  merchantId: string
  onOpenRecipe(recipe: RecipeRecord): void
}

/** What can be mixed from a store's bottles. To be keyed by the store. */
export class Recipes extends Component<RecipesProps> {
  private recipes?: RecipeRecord[]
  private failure?: string

  override componentWillMount() {
    void this.load()
  }

  private readonly load = async () => {
    this.failure = undefined
    try {
      this.recipes = (await accepted(orvix().getRecipes(this.props.merchantId))) ?? []
    } catch (failure) {
      this.failure = wordsFor(failure)
    }
  }

  render({ onOpenRecipe }: RecipesProps) {
    const { recipes, failure } = this
    if (failure)
      return <NotLoaded title="The recipes didn’t load" reason={failure} onRetry={this.load} />
    if (!recipes)
      return (
        <div class="recipes-coming" role="status" aria-label="Loading">
          <Spinner />
        </div>
      )
    if (!recipes.length)
      return (
        <PlaceholderPage
          icon="fa-newspaper"
          title="No Recipes Yet"
          subTitle="Please check back later."
        />
      )
    return (
      <KeptList class="recipes">
        {recipes.map(recipe => (
          <button key={recipe.id} type="button" onClick={() => onOpenRecipe(recipe)}>
            <img src={safeUrl(recipe.image)} alt="" /> {recipe.name}
          </button>
        ))}
      </KeptList>
    )
  }
}
