import { accepted } from '../../../client/accepted'
import { orvix } from '../../../client/orvix'
import type { RecipeRecord } from '../../../client/records/recipe'
import { Loaded } from '../../../pieces/loaded'
import { PlaceholderPage } from '../../../pieces/placeholder-page'
import { Skeleton } from '../../../pieces/skeleton'
import { KeptList } from '../../../store-front/kept-list'
import { safeUrl } from '../../../tools/safe-url'

interface RecipesProps {
  merchantId: string
  onOpenRecipe(recipe: RecipeRecord): void
}

/** What can be mixed from a store's bottles. To be keyed by the store. */
export function Recipes({ merchantId, onOpenRecipe }: RecipesProps) {
  return (
    <Loaded
      load={async () => (await accepted(orvix().getRecipes(merchantId))) ?? []}
      failed="The recipes didn’t load"
      waiting={
        <div class="recipes" role="status" aria-label="Loading">
          {Array.from({ length: 4 }, () => (
            <Skeleton picture lines={['85%']} />
          ))}
        </div>
      }
    >
      {recipes =>
        recipes.length ? (
          <KeptList class="recipes">
            {recipes.map(recipe => (
              <button key={recipe.id} type="button" onClick={() => onOpenRecipe(recipe)}>
                <img src={safeUrl(recipe.image)} alt="" /> {recipe.name}
              </button>
            ))}
          </KeptList>
        ) : (
          <PlaceholderPage
            icon="fa-newspaper"
            title="No Recipes Yet"
            subTitle="Please check back later."
          />
        )
      }
    </Loaded>
  )
}
